/*
 * Splits an identifier into words at its capitals, in one pass.
 */
using System.Text;

namespace Streethaul.Sim;

public static class StringExtension
{
    /// <summary>Turns "maxSpeed" or "_maxSpeed" into "Max Speed".</summary>
    public static string CamelToLabel(this string text)
    {
        var label = new StringBuilder();
        foreach (var letter in text)
        {
            if (letter == '_')
                continue;
            // Capitals in a row are split too: "maxRPM" becomes "Max R P M". Trim removes the
            // space before a leading capital.
            if (char.IsUpper(letter))
                label.Append(' ');
            label.Append(label.Length == 0 ? char.ToUpperInvariant(letter) : letter);
        }
        return label.ToString().Trim();
    }
}
