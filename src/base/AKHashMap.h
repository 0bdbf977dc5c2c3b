#pragma once

#include <algorithm>
#include <atomic>
#include <iostream>
#include <memory>
#include <new>
#include <string_view>
#include <type_traits>
#include <utility>

namespace qro_base {

// The one way to hash: shift by five bits and add.
enum AKHashMapHashMethod : int { SHIFT_ADD_HASH = 0 };

template <typename K, typename V>
struct AKHashMapNode {
    AKHashMapNode(std::basic_string_view<K> text, const V& initial)
        : key(CopyText(text)), keyLength(text.size()), value(initial) {}
    AKHashMapNode(const AKHashMapNode&) = delete;
    AKHashMapNode& operator=(const AKHashMapNode&) = delete;
    ~AKHashMapNode() { delete[] key; }

    AKHashMapNode* next = nullptr;
    const K* key; // owned, followed by a zero character
    unsigned long keyLength;
    V value;

private:
    static const K* CopyText(std::basic_string_view<K> text) {
        K* copy = new K[text.size() + 1];
        std::copy(text.begin(), text.end(), copy);
        copy[text.size()] = 0;
        return copy;
    }
};

// Chained hash map for tables that are filled once and then only read, keyed by UTF-16 text
// (K is char16_t) or bytes (K is char). Values are stored as they are: pointers are not owned.
// Any number of threads may look up in a finished table.
template <typename K, typename V>
class AKHashMap {
public:
    using Node = AKHashMapNode<K, V>;
    using Text = std::basic_string_view<K>;

    // The bucket count is the smallest prime not below size, which must be at least 10. At most
    // hashedPrefix leading characters of a key are hashed; all of them are compared.
    explicit AKHashMap(unsigned int size, unsigned int hashedPrefix = 10,
                       AKHashMapHashMethod method = SHIFT_ADD_HASH);
    AKHashMap(const AKHashMap&) = delete;
    AKHashMap& operator=(const AKHashMap&) = delete;
    ~AKHashMap();

    // Adds the key, or replaces the value of a key that is present.
    void Insert(const K* key, unsigned long length, const V& value);
    void Insert(Text key, const V& value) { Insert(key.data(), key.size(), value); }

    // The entry of exactly this key, or null.
    Node* FindNode(const K* key, unsigned long length) const;
    Node* FindNode(Text key) const { return FindNode(key.data(), key.size()); }

    // The value of the key, or the zero value when the key is absent.
    V GetValue(const K* key, unsigned long length) const;
    V GetValue(Text key) const { return GetValue(key.data(), key.size()); }

    // Whether the latest lookup found its key; true after Insert. With lookups on several threads
    // use FindNode, which answers for itself.
    bool IsFound() const { return found_.load(std::memory_order_relaxed); }

    unsigned int GetCount() const { return count_; }
    unsigned int GetBucketCount() const { return bucketCount_; }

    // The entries, bucket by bucket and newest first within a bucket; null for an empty map. The
    // caller releases the array with delete[], never the nodes.
    Node** GetNodes() const;

private:
    static unsigned int FindBucketCount(unsigned int size);
    unsigned int GetBucket(Text key) const;
    Node* Search(Text key) const;
    void SetFound(bool found) const;

    unsigned int count_ = 0;
    unsigned int bucketCount_ = 0;
    std::unique_ptr<Node*[]> buckets_;
    unsigned int hashedPrefix_;
    mutable std::atomic<bool> found_ = false;
};

template <typename K, typename V>
AKHashMap<K, V>::AKHashMap(unsigned int size, unsigned int hashedPrefix, AKHashMapHashMethod)
    : hashedPrefix_(hashedPrefix) {
    if (size < 10) {
        std::cerr << "AKHashMap Size is too small." << std::endl;
        return;
    }
    const unsigned int bucketCount = FindBucketCount(size);
    buckets_.reset(new (std::nothrow) Node*[bucketCount]());
    if (!buckets_) {
        std::cerr << "Out of Heap!" << std::endl;
        return;
    }
    bucketCount_ = bucketCount;
}

template <typename K, typename V>
AKHashMap<K, V>::~AKHashMap() {
    for (unsigned int i = 0; i < bucketCount_; i++) {
        Node* node = buckets_[i];
        while (node) {
            delete std::exchange(node, node->next);
        }
    }
}

template <typename K, typename V>
void AKHashMap<K, V>::Insert(const K* key, unsigned long length, const V& value) {
    if (bucketCount_ == 0) {
        return;
    }
    const Text text(key, length);
    if (Node* node = Search(text)) {
        node->value = value;
    } else {
        Node*& first = buckets_[GetBucket(text)];
        Node* added = new Node(text, value);
        added->next = first;
        first = added;
        count_++;
    }
    SetFound(true);
}

template <typename K, typename V>
AKHashMapNode<K, V>* AKHashMap<K, V>::FindNode(const K* key, unsigned long length) const {
    Node* node = Search(Text(key, length));
    SetFound(node != nullptr);
    return node;
}

template <typename K, typename V>
V AKHashMap<K, V>::GetValue(const K* key, unsigned long length) const {
    const Node* node = FindNode(key, length);
    return node ? node->value : V();
}

template <typename K, typename V>
AKHashMapNode<K, V>** AKHashMap<K, V>::GetNodes() const {
    if (count_ == 0) {
        return nullptr;
    }
    Node** nodes = new Node*[count_];
    Node** out = nodes;
    for (unsigned int i = 0; i < bucketCount_; i++) {
        for (Node* node = buckets_[i]; node; node = node->next) {
            *out++ = node;
        }
    }
    return nodes;
}

template <typename K, typename V>
unsigned int AKHashMap<K, V>::FindBucketCount(unsigned int size) {
    auto isPrime = [](unsigned int odd) {
        for (unsigned long divisor = 3; divisor * divisor <= odd; divisor += 2) {
            if (odd % divisor == 0) {
                return false;
            }
        }
        return true;
    };
    unsigned int candidate = size | 1;
    while (!isPrime(candidate)) {
        candidate += 2;
    }
    return candidate;
}

template <typename K, typename V>
unsigned int AKHashMap<K, V>::GetBucket(Text key) const {
    unsigned int hash = 0;
    for (K character : key.substr(0, hashedPrefix_)) {
        hash = static_cast<std::make_unsigned_t<K>>(character) + (hash << 5);
    }
    return hash % bucketCount_;
}

template <typename K, typename V>
AKHashMapNode<K, V>* AKHashMap<K, V>::Search(Text key) const {
    if (bucketCount_ == 0) {
        return nullptr;
    }
    Node* node = buckets_[GetBucket(key)];
    while (node && Text(node->key, node->keyLength) != key) {
        node = node->next;
    }
    return node;
}

// Writes only a change, so that threads sharing a table don't fight over the cache line.
template <typename K, typename V>
void AKHashMap<K, V>::SetFound(bool found) const {
    if (IsFound() != found) {
        found_.store(found, std::memory_order_relaxed);
    }
}

} // namespace qro_base
