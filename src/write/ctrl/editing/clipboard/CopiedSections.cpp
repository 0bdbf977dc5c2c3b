/*
 * Carries page settings, headers and footers along when sections are copied and pasted. On
 * copying, copyHeaders writes the ids of the shown headers into the clip's sections and stores
 * their texts in the clip under the same ids, which is how copyNamedHeaders finds them again. On
 * pasting into a document that is being edited, makePlaceForSections finds or makes the position,
 * settleHeaders then corrects the ids in a copy of the content before it is inserted, and
 * settleDocumentEnd tidies up behind the inserted text. These three record their changes in the
 * edit of the scope, while addCopiedHeaders changes a document directly. Positions count from the
 * start of the story, and a negative header id means that a section names none.
 */
#include "write/ctrl/editing/clipboard/CopiedSections.h"

#include <algorithm>
#include <map>
#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/AnchorPaste.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ShownHeaders.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/nodes/FooterNode.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::NodeUtils;
using qro_write::SectionNode;
using qro_write::SectionProperties;
using qro_write::Story;

namespace {

constexpr int NO_STORY = -1;

int getLength(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// The cast is unchecked: the index has to exist, and the direct children of a body are taken for
// sections.
SectionNode& getSection(const CompositeNode& body, int index) {
    return static_cast<SectionNode&>(*body.GetChildNode(index));
}

SectionProperties& confirmProperties(SectionNode& section) {
    if (!section.GetSectionProperties())
        section.SetSectionProperties(new SectionProperties);
    return *section.GetSectionProperties();
}

// Gives the sections of a copy headers and footers made from those of the clip. Each one that
// several sections share is copied once.
template <typename Copy>
bool copyNamedHeaders(const ClipContents& clip, const CompositeNode& body, const Copy& copy) {
    // From the id in the clip to the id of the copy. For sections that name 7, 7 and 9, copy runs
    // twice and both users of 7 get the same new id.
    std::map<int, int> copies;
    const auto findCopy = [&](int id, int type) {
        const auto text = clip.GetHeaders().find(id);
        // An id without a text in the clip, be it -1 or that of a placeholder, becomes NO_STORY.
        // It isn't entered in copies, so it doesn't count as a failure below.
        if (text == clip.GetHeaders().end())
            return NO_STORY;
        const auto [entry, isNew] = copies.emplace(id, NO_STORY);
        if (isNew)
            entry->second = copy(*text->second, type);
        return entry->second;
    };
    for (int index = 0; index < body.GetChildCount(); ++index) {
        SectionProperties& section = confirmProperties(getSection(body, index));
        for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS)
            (section.*kind.set)(findCopy((section.*kind.get)(), kind.storyType));
    }
    // Entries are made only for texts that the clip has, so one that is still NO_STORY means that
    // copying it failed.
    return std::ranges::none_of(copies, [](const auto& entry) { return entry.second == NO_STORY; });
}

// Answers its id.
int pasteHeader(EditScope& scope, const ClipContents& text, int type) {
    // The new story starts with an empty paragraph, whose mark ends up behind the pasted text. One
    // of the two marks at the end has to go, or the header would be a line too high.
    WriteDocumentSession& session = scope.GetSession();
    const int id = addHeaderFooter(
        scope, type,
        std::unique_ptr<qro_text::ParagraphNode>(NodeUtils::CreateParagraphNode(true, -1, -1)));
    if (!pasteContentsAt(scope, text, Range(id, 0, 0, Range::FORWARD, Range::FORWARD, -1, -1)))
        return NO_STORY;
    const CompositeNode& root = *session.GetDocument()->GetStory(id)->GetRootNode();
    // If four characters and their mark were pasted, the length is 6 and last is 5. The pasted
    // mark at 4 is removed, the story's own mark moves from 5 to 4 and takes over the look, which
    // has to be read before the removal.
    const int last = getLength(root) - 1;
    const int look = root.GetChildNode(last - 1, qro_text::NODE_NONE)->GetFormatIndex();
    if (!RemoveNodes(session, id, last - 1, 1, &scope.GetEdit()))
        return NO_STORY;
    ApplyNewFormat(session, *root.GetChildNode(last - 1, qro_text::NODE_NONE), look,
                   &scope.GetEdit());
    return id;
}

int addPlaceForHeader(EditScope& scope, int type) {
    const int id = addHeaderFooter(
        scope, type,
        std::unique_ptr<qro_text::ParagraphNode>(NodeUtils::CreateParagraphNode(true, -1, -1)));
    CompositeNode* root = scope.GetSession().GetDocument()->GetStory(id)->GetRootNode();
    // The type decides the class of the root, so each cast must stay with its type; whatever is no
    // header is taken for a footer.
    if (type == qro_text::NODE_HEADER)
        static_cast<qro_write::HeaderNode*>(root)->SetDummy(true);
    else
        static_cast<qro_write::FooterNode*>(root)->SetDummy(true);
    return id;
}

// Where the document's first section has no header, there is a place to write one.
void keepPlacesForHeaders(EditScope& scope, SectionProperties& first) {
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS) {
        if ((first.*kind.get)() >= 0)
            continue;
        // Only a placeholder of the old first section is used again. If that section has a real
        // header, the copied one, which showed none, must not take it over, and gets a new place
        // instead.
        const int id = findHeaderFooter(document, 0, kind.get);
        const bool isPlace = id >= 0 && qro_write::isPlaceholder(*document.GetStory(id));
        (first.*kind.set)(isPlace ? id : addPlaceForHeader(scope, kind.storyType));
    }
}

// The end is exclusive, and an empty range counts as holding only marks.
bool holdsOnlyMarks(const CompositeNode& body, int start, int end) {
    for (int position = start; position < end; ++position) {
        const int type = body.GetChildNode(position, qro_text::NODE_NONE)->GetNodeType();
        if (type != qro_text::NODE_PARAGRAPH_BREAK && type != qro_text::NODE_SECTION_BREAK)
            return false;
    }
    return true;
}

}  // namespace

// A new column on a page that nobody has given a size is found in no other document.
SectionProperties getNoPages() {
    SectionProperties pages;
    pages.SetPageSizeGiven(false);
    pages.SetMarginsGiven(false);
    pages.SetSectionType(SectionProperties::NEXT_COLUMN);
    return pages;
}

// Has to test the same three values that getNoPages sets, so the two can only be changed together.
bool areNoPages(const SectionProperties& pages) {
    return !pages.GetPageSizeGiven() && !pages.GetMarginsGiven() &&
           pages.GetSectionType() == SectionProperties::NEXT_COLUMN;
}

void copyHeaders(const qro_write::Document& document, int sectionIndex, ClipContents& clip) {
    const CompositeNode& body = *clip.GetContent();
    for (int index = 0; index < body.GetChildCount(); ++index) {
        SectionProperties& section = confirmProperties(getSection(body, index));
        // The sections of the clip are in the order of the document: with sectionIndex 2, the
        // clip's section 1 is the document's section 3. This must come before the ids are read
        // below, because a section may show headers that it doesn't name itself.
        ShownHeaders(document, sectionIndex + index).Write(section);
        for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS) {
            const int id = (section.*kind.get)();
            const Story* text = id < 0 ? nullptr : document.GetStory(id);
            // A placeholder's id stays in the section but its text is left out, so that
            // copyNamedHeaders later turns the id into NO_STORY. A header that several sections
            // show is stored once.
            if (text && !qro_write::isPlaceholder(*text) && !clip.GetHeaders().contains(id))
                clip.PutHeader(id, copyText(document, *text, 0, getLength(*text->GetRootNode())));
        }
    }
}

// In front of all others, there is no column that one could follow.
void markFirstPart(CompositeNode& body) {
    confirmProperties(getSection(body, 0)).SetSectionType(SectionProperties::NEXT_COLUMN);
}

// Reads the sign that markFirstPart left and removes it, as NEXT_COLUMN was never the real type of
// that section. With BeginsWithSection false, makePlaceForSections doesn't part the target. A
// single section is left alone, since there NEXT_COLUMN may belong to the values of getNoPages.
void findFirstPart(ClipContents& clip) {
    if (!clip.HoldsSeveralSections())
        return;
    SectionProperties& first = confirmProperties(getSection(*clip.GetContent(), 0));
    if (first.GetSectionType() != SectionProperties::NEXT_COLUMN)
        return;
    clip.SetBeginsWithSection(false);
    first.SetSectionType(SectionProperties::NEXT_PAGE);
}

// Both names then hold the same id, so copyNamedHeaders makes one copy for the two. It has to run
// before the headers are copied, while the ids are still those of the clip.
void showHeadersOnEvenPages(const ClipContents& clip) {
    const CompositeNode& body = *clip.GetContent();
    for (int index = 0; clip.HoldsSections() && index < body.GetChildCount(); ++index) {
        SectionProperties& section = confirmProperties(getSection(body, index));
        section.SetEvenHeader(section.GetDefaultHeader());
        section.SetEvenFooter(section.GetDefaultFooter());
    }
}

// The sections of the body still name the ids of the clip when this begins; copyNamedHeaders
// replaces them with those of the new stories.
void addCopiedHeaders(WriteDocumentSession& session, const ClipContents& clip) {
    qro_write::Document& document = *session.GetDocument();
    const auto copy = [&](const ClipContents& text, int type) {
        auto* story = new Story(document.IncreaseLastStoryId(), type);
        // The clip keeps its content for further use, so the children are taken from a clone,
        // whose emptied root goes away with the pointer.
        const std::unique_ptr<CompositeNode> content(
            static_cast<CompositeNode*>(text.GetContent()->Clone()));
        moveChildren(*content, *story->GetRootNode());
        document.AddStory(story);
        AnchorPaste(session, text, *story, 0).Paste();
        return story->GetId();
    };
    copyNamedHeaders(clip, *document.GetMainStory()->GetRootNode(), copy);
}

int makePlaceForSections(EditScope& scope, const ClipContents& clip, const Story& body,
                         int position) {
    const CompositeNode& root = *body.GetRootNode();
    const CompositeNode& content = *clip.GetContent();
    const SectionNode& section = getSection(root, root.GetChildIndex(position));
    const int end = section.GetStart() + getLength(section);
    // At the start of a section there is nothing to part, and a clip that begins with the end of a
    // section goes on in the one that is there.
    if (position == section.GetStart() || !clip.BeginsWithSection())
        return position;
    const SectionNode& last = getSection(content, content.GetChildCount() - 1);
    // Parting here would leave a section of nothing but empty paragraphs. If the section covers 10
    // to 30 and only marks follow from 28 on, the answer is 30, behind its break.
    if (NodeUtils::IsSectionComplete(section) && NodeUtils::IsSectionComplete(last) &&
        holdsOnlyMarks(root, position, end))
        return end;
    const SectionProperties* first = getSection(content, 0).GetSectionProperties();
    const bool isWithinPage = first && first->GetSectionType() == SectionProperties::CONTINUOUS;
    if (!InsertSectionBreak(
            scope.GetSession(), body, position,
            isWithinPage ? SectionProperties::CONTINUOUS : SectionProperties::NEXT_PAGE,
            &scope.GetEdit()))
        return -1;
    // What is behind them only goes on. Undoing takes this section away again.
    SectionProperties& rest =
        *getSection(root, root.GetChildIndex(position + 1)).GetSectionProperties();
    // The rest has the properties of the section that was parted. Left as they are, it would show
    // a title page again and restart its page numbers in the middle of the text.
    rest.SetTitlePage(false);
    rest.SetPageNumberStartGiven(false);
    rest.SetPageNumberStart(-1);
    // The new break takes up one position: parted at 40, the sections begin at 41.
    return position + 1;
}

bool settleHeaders(EditScope& scope, const ClipContents& clip, const Story& body, int position,
                   CompositeNode& content) {
    WriteDocumentSession& session = scope.GetSession();
    const auto paste = [&scope](const ClipContents& text, int type) {
        return pasteHeader(scope, text, type);
    };
    // Within the same document the ids already lead to the right stories. From elsewhere they mean
    // nothing here, or another story, so they are replaced before anything below looks them up.
    if (clip.IsFromElsewhere() && !copyNamedHeaders(clip, content, paste))
        return false;
    const CompositeNode& root = *body.GetRootNode();
    const int sectionIndex = root.GetChildIndex(position);
    if (position == 0)
        keepPlacesForHeaders(scope, confirmProperties(getSection(content, 0)));
    // The first one may go on in a section that is there.
    const bool isJoined = position > root.GetChildNode(sectionIndex)->GetStart();
    // What the section in front of the first one to be settled shows. When joined, the clip's
    // section 0 becomes part of sectionIndex, and settling starts with 1; otherwise the
    // predecessor is the section that ends at the position, which is index -1 at the start of the
    // document.
    ShownHeaders before(*session.GetDocument(), isJoined ? sectionIndex : sectionIndex - 1);
    for (int index = isJoined ? 1 : 0; index < content.GetChildCount(); ++index) {
        SectionNode& section = getSection(content, index);
        // A last section without an end of its own keeps its ids uncleared, so getLastPages still
        // finds them for settleDocumentEnd.
        if (!NodeUtils::IsSectionComplete(section))
            break;
        SectionProperties& properties = confirmProperties(section);
        // The ids must be read before Clear removes them. Name gets what the section before shows,
        // and its answer serves as that for the next one, so the sections have to be settled in
        // order.
        const ShownHeaders shown(properties);
        ShownHeaders::Clear(properties);
        before = shown.Name(session, before, properties, &scope.GetEdit());
    }
    return true;
}

// Answers a copy, which stays valid when the content is moved or deleted.
SectionProperties getLastPages(const CompositeNode& content) {
    return confirmProperties(getSection(content, content.GetChildCount() - 1));
}

int settleDocumentEnd(EditScope& scope, const Story& body, int end, SectionProperties pages) {
    WriteDocumentSession& session = scope.GetSession();
    const CompositeNode& root = *body.GetRootNode();
    // The end has to be the position of the document's last mark, with something in front of it;
    // otherwise text follows and nothing needs to be settled.
    if (end <= 0 || end != getLength(root) - 1)
        return end;
    const int last = root.GetChildCount() - 1;
    const bool hasBreak = root.GetChildNode(end - 1, qro_text::NODE_NONE)->GetNodeType() ==
                          qro_text::NODE_SECTION_BREAK;
    if (!hasBreak) {
        // The header ids are taken out of the pages before these are applied, and Keep sets the
        // headers afterwards.
        const ShownHeaders shown(pages);
        ShownHeaders::Clear(pages);
        ApplyNewSectionProperties(session, getSection(root, last), pages, &scope.GetEdit());
        shown.Keep(session, last, &scope.GetEdit());
        return end;
    }
    // Removing the break joins the last two sections, so the headers are read before it, from the
    // section that the break ends. With sections 0 to 3, that is 2, which is also the index of the
    // joined one. If the last mark is at 50, the break at 49 goes and the text ends at 49.
    const ShownHeaders shown(*session.GetDocument(), last - 1);
    if (!RemoveNodes(session, body.GetId(), end - 1, 1, &scope.GetEdit()))
        return end;
    shown.Keep(session, last - 1, &scope.GetEdit());
    return end - 1;
}

}  // namespace qro_write_ctrl
