#pragma once

#include <random>
#include <string>

namespace fuzzing {

// How inputs of a kind are built, and so how they can change without falling apart at once.
enum class Syntax {
    MARKUP,  // elements with attributes, well-formed or not
    RTF,     // groups and words with numbers
    BINARY   // numbers and offsets
};

// Changes what the input is made of: whole elements, groups, values and numbers.
void Mutate(std::string& input, Syntax syntax, std::mt19937& random);

// Puts a part of the other input anywhere in this one.
void Join(std::string& input, const std::string& other, Syntax syntax, std::mt19937& random);

}  // namespace fuzzing
