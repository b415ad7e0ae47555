using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Reads what the game knows how to weigh of a Lottie animation. Fonts, pictures, effects and dashed lines are left out: a few letters of them
/// could keep a computer busy for minutes.
/// </summary>
internal static class KnownAnimation
{
    private const int MaxDepth = 64;

    /// <summary>A window is much smaller, and lines that are far longer take for ever.</summary>
    private const double LargestNumber = 10_000;

    /// <summary>By how many times what moves may go beyond its end before it comes back.</summary>
    private const double WidestSwing = 2;

    private static readonly string[] Whole = ["v", "fr", "ip", "op", "w", "h", "assets", "layers"];

    /// <summary>Effects, styles, fonts, films in three dimensions, values that stand elsewhere, and what is seen through any other layer.</summary>
    private static readonly string[] Unknown = ["ef", "sy", "f", "ddd", "sid", "tp", "sk", "d"];

    public static JObject Read(string text)
    {
        using var reader = new JsonTextReader(new StringReader(text)) { MaxDepth = MaxDepth };
        var animation = JObject.Load(reader);
        foreach (var part in animation.Properties().Where(part => !Whole.Contains(part.Name)).ToArray()) part.Remove();
        foreach (var part in animation.Descendants().OfType<JProperty>().Where(IsUnknown).ToArray()) part.Remove();
        foreach (var number in animation.Descendants().OfType<JValue>().Where(value => value.Type is JTokenType.Integer or JTokenType.Float))
        {
            if (!(Math.Abs((double)number) <= (IsSwing(number) ? WidestSwing : LargestNumber)))
                throw new FormatException($"The animation has the number {number} at {number.Path}, which is too large.");
        }
        return animation;
    }

    /// <summary>Some of these names also stand for plain numbers, such as the kind of a star.</summary>
    private static bool IsUnknown(JProperty part) => Unknown.Contains(part.Name) && (part.Value is JContainer || part.Name is "ddd" or "sid" or "tp");

    /// <summary>How fast something begins and ends to move is said by the points of a curve, below "i" and "o".</summary>
    private static bool IsSwing(JValue number)
    {
        var holder = number.Parent is JArray list ? list.Parent : number.Parent;
        return holder is JProperty { Name: "y", Parent.Parent: JProperty { Name: "i" or "o" } };
    }
}
