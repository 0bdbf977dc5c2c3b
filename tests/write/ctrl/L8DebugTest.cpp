/*
 * Writes a document with RandomWriter, lays it out, and prints the layout trees, floating objects
 * and notes of six chosen pages to standard output. It has no expectations, so its result lies in
 * the printed text, which a person has to read.
 */
#include "write/ctrl/layout/query/M2VParam.h"
#include <gtest/gtest.h>
#include <iostream>
#include "support/RandomWriter.h"
#include "write/ctrl/layout/SectionLayout.h"
#include "write/ctrl/layout/NoteLayout.h"
#include "text/NodeUtils.h"
#include "write/model/NoteRefNode.h"
using namespace qro_write_ctrl;
using test_support::TestLayout;
static void notes(TestLayout& l, int page){
  auto* s=l.GetPage(page).GetLastSectionLayout(); if(!s) return;
  // Children are printed from index 1, so the first child of a note area is left out. A story id
  // of -99 marks a node whose root belongs to no story.
  auto show=[&](auto& areas,const char*n){ for(auto& a:areas){ std::cout<<"page "<<page<<" "<<n<<" y "<<a->GetY()<<" h "<<a->GetHeight()<<"\n"; for(int i=1;i<a->GetChildCount();++i){auto*c=a->GetChild(i); auto* st=l.session.GetDocument()->GetStory(*qro_text::NodeUtils::GetRootNode(*c->GetNode())); std::cout<<"   story "<<(st?st->GetId():-99)<<" pos "<<c->GetPos()<<"+"<<c->GetSize()<<" y "<<c->GetY()<<"\n";}}};
  show(s->GetFootNoteLayouts(),"foot"); show(s->GetEndNoteLayouts(),"end");
}

#include "write/ctrl/layout/floating/FloatingLayout.h"
// Marks layouts whose half-open range holds ref: 10+5 matches 10 to 14, not 15. Tables are printed
// without their children.
static void dump(const qro_ctrl::AbstractLayout& l,int d,int ref){ auto&b=l.GetBounds(); if(l.GetType()==qro_ctrl::LayoutType::TEXT||l.GetType()==qro_ctrl::LayoutType::LINE_BLOCK) return; std::cout<<std::string(d,' ')<<l.GetName()<<" "<<l.GetPos()<<"+"<<l.GetSize()<<" ("<<b.x<<","<<b.y<<","<<b.width<<","<<b.height<<")"<<((ref>=l.GetPos()&&ref<l.GetPos()+l.GetSize())?" <<<":"")<<"\n"; if(l.HasChild()&&l.GetType()!=qro_ctrl::LayoutType::TABLE) {auto&c=static_cast<const qro_ctrl::CompositeLayout&>(l); for(int i=0;i<c.GetChildCount();++i) dump(*c.GetChild(i),d+1,ref);} }
TEST(Debug,A){
  TestLayout l; test_support::RandomWriter(l,249).Write(); l.Layout();
  // Pages 30 to 32 are searched for position 11884, the later three for 28915.
  for(int p: {30,31,32,73,74,75}) { std::cout<<"=== page "<<p<<"\n"; auto& page=l.GetPage(p); dump(page,0,p<50?11884:28915); for(auto*f:page.GetOrderedLayouts()) std::cout<<"  float "<<f->GetName()<<" "<<f->GetPos()<<" y "<<f->GetY()<<" h "<<f->GetHeight()<<" x "<<f->GetX()<<" w "<<f->GetWidth()<<" wrap "<<f->GetWrapType()<<"\n"; notes(l,p);} 
}
