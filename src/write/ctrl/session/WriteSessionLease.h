/*
 * Wraps a general session lease and hands out its session as a WriteDocumentSession, so that
 * callers need no cast of their own.
 */
#pragma once

#include <utility>

#include "ctrl/actions/SessionLease.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

// A lease on a document of the word processor.
class WriteSessionLease {
public:
    WriteSessionLease() = default;
    explicit WriteSessionLease(qro_ctrl::SessionLease lease) : lease_(std::move(lease)) {}

    explicit operator bool() const { return static_cast<bool>(lease_); }
    // The cast is unchecked, so the wrapped lease must be one on a WriteDocumentSession.
    WriteDocumentSession* Get() const { return static_cast<WriteDocumentSession*>(lease_.Get()); }
    WriteDocumentSession& operator*() const { return *Get(); }
    WriteDocumentSession* operator->() const { return Get(); }

private:
    qro_ctrl::SessionLease lease_;
};

}  // namespace qro_write_ctrl
