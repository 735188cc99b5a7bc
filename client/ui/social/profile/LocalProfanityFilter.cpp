/*
 * Folds a text to plain lower-case letters and looks for listed words in what is left. Validate
 * strips the text through stripSentence, which passes it character by character through Stripped,
 * and then searches the result for each entry of badWordList. Nothing is kept between calls. Since
 * spaces and most punctuation vanish, words that stood apart run together before the search.
 */
#include "client/ui/social/profile/LocalProfanityFilter.h"

#include "client/Prelude.h"
#include "engine/base/Strings.h"

#include <algorithm>

namespace {

// clang-format off
// They are compared as they stand, so a respelling counts only if stripping can produce it.
constexpr std::string_view badWordList[] = {
    "damn", "d4mn", "dyke", "dildo", "d1ldo", "dickhead", "d1ck", "douche", "arsehole", "arse-licker", "asshole",
    "assh0le", "a55hole", "asswipe", "assface", "asshat", "dumbass", "jackass", "bastard", "b4stard", "bitch", "b1tch",
    "b!tch", "b17ch", "bi+ch", "biatch", "blowjob", "bl0wjob", "bollock", "boobs", "b00bs", "bugger", "bukkake",
    "bullshit", "butthole", "buttplug", "chink", "clit", "cl1t", "cocksucker", "c0ck", "cockhead", "cumshot", "cunt",
    "c0nt", "kunt", "cunnilingus", "ejaculate", "faggot", "f4ggot", "fagot", "fellatio", "foreskin", "fuck", "fu(",
    "ƒuck", "fck", "fuk", "fvck", "f4ck", "phuck", "phuk", "fux0r", "gangbang", "handjob", "hentai", "hitler", "hoe",
    "h0e", "hoer", "hooker", "horny", "incest", "jerkoff", "jackoff", "jizz", "j1zz", "kike", "kkk", "masturbat",
    "m4sturbat", "masterbat", "milf", "molest", "nazi", "n4zi", "nigga", "nigger", "n1gger", "n1gga", "nutsack",
    "orgasm", "0rgasm", "orgy", "paedo", "pedo", "p3do", "penis", "p3nis", "pen1s", "piss", "p1ss", "porn", "p0rn",
    "pr0n", "pussy", "pu55y", "pusy", "queef", "rapist", "rectum", "retard", "r3tard", "rimjob", "scrotum", "sex",
    "s3x", "shit", "sh!t", "sh1t", "shi+", "5hit", "shyt", "skank", "slut", "5lut", "smegma", "sperm", "testicle",
    "tits", "t1ts", "titty", "tosser", "tranny", "twat", "tw4t", "vagina", "v4gina", "vulva", "wank", "w4nk", "wetback",
    "whore", "wh0re", "wichser", "arschloch", "fotze", "ficken", "ficker", "hurensohn", "kanake", "miststuck", "muschi",
    "nutte", "scheiss", "schlampe", "schwuchtel", "branleur", "connard", "connasse", "couille", "encule", "enfoire",
    "merde", "niquer", "putain", "salope", "cabron", "carajo", "chinga", "cojones", "culero", "gilipollas", "joder",
    "maricon", "mierda", "pendejo", "puta", "puto", "cazzo", "coglione", "fanculo", "minchia", "puttana", "stronzo",
    "troia", "buceta", "caralho", "foder", "porra", "puta", "flikker", "hoer", "kanker", "klootzak", "kutwijf",
    "neuken", "fitta", "knulla", "kuksuger", "helvete", "kyrpä", "perkele", "vittu", "huora", "paska", "chuj", "dupek",
    "jebac", "kurwa", "pierdol", "skurwysyn", "blyat", "cyka", "mudak", "pizda", "pidor", "yebat", "malaka", "orospu",
    "siktir", "amcik", "kurac", "picka",
};

// The control codes are where an old code page has signs that look like these letters.
constexpr struct {
    std::string_view replacement;
    // A character is looked up here after the plain letters, and the first row that holds it wins.
    // A replacement may be two letters long, as for Æ, which becomes "ae".
    std::u16string_view characters;
} kLetterLookAlikes[] = {
    {"a", u"@ªÀÁÂÃÄÅàáâãäåæ"}, {"ae", u"Æ"}, {"b", u"ßþ"}, {"c", u"<¢©Çç"}, {"ce", u"\x8C\x9C"}, {"d", u"Ð"},
    {"e", u"\x80ÈÉÊËèéêë"}, {"f", u"\x83£ƒ"}, {"g", u"69"}, {"i", u"!1|¡ÌÍÎÏìíîï"}, {"k", u"("}, {"n", u"Ññ"},
    {"o", u"0°ºÒÓÔÕÖØðòóôõö"}, {"p", u"Þ"}, {"r", u"®"}, {"s", u"$\x8A\x9A§"}, {"t", u"+7\x86\x87"},
    {"u", u"µÙÚÛÜùúûü"}, {"x", u"×"}, {"y", u"\x9F¥Ýýÿ"}, {"z", u"\x8E\x9E"}, {"0", u"ø"},
};
// clang-format on

bool IsAmong(char16_t character, std::u16string_view characters)
{
    return characters.find(character) != characters.npos;
}

// Gives a string and not a character because the answer may be empty, one letter or two.
std::string Stripped(char16_t character, bool specialCharacters)
{
    // This has to come before the table, which turns an opening bracket into "k". With
    // `specialCharacters` the bracket leaves here unchanged, otherwise it falls through. The cast
    // loses nothing, as whatever gets this far is ASCII.
    if ((character >= u'a' && character <= u'z') || (specialCharacters && IsAmong(character, u"()\\-")))
        return {static_cast<char>(character)};
    if (character >= u'A' && character <= u'Z')
        return {static_cast<char>(character - u'A' + u'a')};
    for (const auto& lookAlike : kLetterLookAlikes) {
        if (IsAmong(character, lookAlike.characters))
            return std::string(lookAlike.replacement);
    }
    // Spaces, unlisted digits and letters of other alphabets end here and leave no gap behind.
    return {};
}

} // namespace

// "A$$hat" is stripped to "asshat" and fails. "Push it" becomes "pushit", which holds a listed
// word from its third letter on, and fails too. A text of which nothing is left, such as an empty
// one, passes.
bool LocalProfanityFilter::Validate(std::string_view text)
{
    const std::string stripped = stripSentence(text, false);
    return std::ranges::none_of(badWordList, [&](auto word) { return stripped.find(word) != stripped.npos; });
}

std::string LocalProfanityFilter::stripSentence(std::string_view text, bool specialCharacters)
{
    std::string result;
    // Going by UTF-16 units makes an accented letter such as é one step, where its UTF-8 form
    // would be two bytes that match no row.
    for (const char16_t character : ToUtf16(text))
        result += Stripped(character, specialCharacters);
    return result;
}
