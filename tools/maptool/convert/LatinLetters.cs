/*
 * Replaces each Cyrillic letter by the Latin text at the same position in a second table and
 * copies other characters unchanged.
 */
using System.Text;

namespace Streethaul.Tools;

/// <summary>Writes Russian and Kazakh names in Latin letters, because the game's fonts have no others.</summary>
static class LatinLetters
{
    /// <summary>
    /// Both tables must keep the same order. The double spaces in Latin give empty texts for ъ and
    /// ь, which vanish.
    /// </summary>
    const string Cyrillic = "абвгдеёжзийклмнопрстуфхцчшщъыьэюяәғқңөұүһі";
    static readonly string[] Latin =
        "a b v g d e yo zh z i y k l m n o p r s t u f kh ts ch sh shch  y  e yu ya a g q ng o u u h i".Split(' ');

    public static string From(string name)
    {
        var text = new StringBuilder();
        foreach (var letter in name)
        {
            // Only the first Latin letter becomes a capital: Щ gives "Shch".
            var i = Cyrillic.IndexOf(char.ToLowerInvariant(letter));
            if (i < 0)
                text.Append(letter);
            else if (char.IsUpper(letter) && Latin[i] is { Length: > 0 } latin)
                text.Append(char.ToUpperInvariant(latin[0])).Append(latin, 1, latin.Length - 1);
            else
                text.Append(Latin[i]);
        }
        return text.ToString();
    }
}
