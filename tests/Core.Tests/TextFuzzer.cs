/*
 * Makes broken variants of a text: Mutate either swaps the whole text for an extreme one, in about
 * one of 50 calls, or applies a few random edits to it. Every choice comes from one seeded Random,
 * so a result depends on the seed and on the calls made before.
 */
using System.Text;

namespace Pawnhollow.Tests;

/// <summary>
/// Damages texts at random, as a failing disk, manual changes or a faulty program could. The same seed gives the same texts.
/// </summary>
internal sealed class TextFuzzer(int seed)
{
    private const string Characters = "{}[]\":,.-+0123456789eE\\u \n\0;|æ\uFEFFtruefalsn$";

    private readonly Random random = new(seed);

    public string Mutate(string text)
    {
        if (random.Next(50) == 0)
            return Pick("", " ", "null", "0", "[]", "{}", "\"", new string('\0', 200), new string('[', 100_000), Deep("{\"dataValues\":[", 5_000));
        var result = new StringBuilder(text);
        // Next(4) gives 0 to 3 and the loop includes 0, so one to four edits follow.
        for (var i = random.Next(4); i >= 0; i--)
        {
            var at = random.Next(result.Length + 1);
            // At the very end of the text the length becomes 0, which keeps the edits in range.
            // Case 3 needs an existing letter and then falls to the default, which replaces
            // nothing.
            var length = Math.Min(random.Next(1, 40), result.Length - at);
            switch (random.Next(6))
            {
                case 0:
                    result.Length = at;
                    break;
                case 1:
                    result.Remove(at, length);
                    break;
                case 2:
                    result.Insert(at, Characters[random.Next(Characters.Length)]);
                    break;
                case 3 when length > 0:
                    result[at] = Characters[random.Next(Characters.Length)];
                    break;
                case 4:
                    result.Insert(random.Next(result.Length + 1), result.ToString(at, length));
                    break;
                default:
                    result.Replace(
                        Pick("\"", ":", "[", "1", "true"), Pick("", "null", "{", "-1e999", "\"x\"", "99999999999999999999"), at, length);
                    break;
            }
        }
        return result.ToString();
    }

    private string Pick(params string[] texts) => texts[random.Next(texts.Length)];

    private static string Deep(string text, int times) => string.Concat(Enumerable.Repeat(text, times));
}
