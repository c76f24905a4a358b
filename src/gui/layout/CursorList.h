#pragma once

#include <algorithm>
#include <list>
#include <utility>

namespace Orvel::Layout {

/// A list that inserts new items at its cursor. It may be changed during `ForEach`: removed items
/// are skipped at once, but only destroyed after the outermost `ForEach`.
template <class T>
class TCursorList {
public:
    TCursorList() = default;
    TCursorList(const TCursorList&) = delete;
    TCursorList& operator=(const TCursorList&) = delete;

    int GetCount() const { return count_; }

    template <class... A>
    T& Insert(A&&... arguments) {
        ++count_;
        return entries_.emplace(cursor_, std::forward<A>(arguments)...)->item;
    }

    template <class TAction>
    void ForEach(TAction action) {
        const CWalk walk(*this);
        for (CEntry& entry : entries_) {
            if (!entry.removed) action(entry.item);
        }
    }

    /// Returns null if no item meets the condition.
    template <class TCondition>
    T* Find(TCondition condition) {
        for (CEntry& entry : entries_) {
            if (!entry.removed && condition(entry.item)) return &entry.item;
        }
        return nullptr;
    }

    /// Also moves the cursor to the end.
    void Remove(const T& item) {
        MoveCursorToEnd();
        const auto entry = std::ranges::find_if(
            entries_, [&item](const CEntry& other) { return &other.item == &item; });
        if (entry == entries_.end()) return;
        Remove(*entry);
        std::list<CEntry> removed;
        if (walks_ == 0) removed.splice(removed.end(), entries_, entry);
    }
    void RemoveAll() {
        const CWalk walk(*this);
        MoveCursorToEnd();
        for (CEntry& entry : entries_) Remove(entry);
    }

    /// Returns the item before the cursor, or null.
    T* GetCurrent() {
        for (auto i = cursor_; i != entries_.begin();) {
            if (!(--i)->removed) return &i->item;
        }
        return nullptr;
    }
    void MoveCursorToBegin() { cursor_ = entries_.begin(); }
    void MoveCursorToEnd() { cursor_ = entries_.end(); }
    void MoveCursorBehind(const T& item) {
        for (cursor_ = entries_.begin(); cursor_ != entries_.end();) {
            if (&(cursor_++)->item == &item) return;
        }
    }

private:
    struct CEntry {
        template <class... A>
        explicit CEntry(A&&... arguments) : item(std::forward<A>(arguments)...) {}

        T item;
        bool removed = false;
    };

    class CWalk {
    public:
        explicit CWalk(TCursorList& list) : list_(list) { ++list_.walks_; }
        ~CWalk() {
            if (--list_.walks_ == 0) list_.DestroyRemoved();
        }

    private:
        TCursorList& list_;
    };

    void Remove(CEntry& entry) {
        if (!entry.removed) --count_;
        entry.removed = true;
    }

    void DestroyRemoved() {
        if (count_ == static_cast<int>(entries_.size())) return;
        std::list<CEntry> removed;  // destroyed last, when the list is valid again
        for (auto i = entries_.begin(); i != entries_.end();) {
            const auto entry = i++;
            if (!entry->removed) continue;
            if (entry == cursor_) cursor_ = i;
            removed.splice(removed.end(), entries_, entry);
        }
    }

    std::list<CEntry> entries_;
    typename std::list<CEntry>::iterator cursor_ = entries_.end();
    int count_ = 0;  // without the removed ones
    int walks_ = 0;
};

}  // namespace Orvel::Layout
