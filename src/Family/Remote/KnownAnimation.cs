using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Reads a Lottie animation and keeps only the parts that <see cref="AnimationWeight"/> can weigh. Removes fonts, effects and dashed lines:
/// a few characters of these could block a computer for minutes. Pictures are not removed, but never drawn: the animation has no resource
/// provider.
/// </summary>
internal static class KnownAnimation
{
    private const int MaxDepth = 64;

    /// <summary>Maximum absolute value of a number. Windows are much smaller, and far longer lines would take too long to draw.</summary>
    private const double LargestNumber = 10_000;

    /// <summary>Maximum y value of a control point of an easing curve. Above 1, the animated value overshoots its end.</summary>
    private const double WidestSwing = 2;

    private static readonly string[] Whole = ["v", "fr", "ip", "op", "w", "h", "assets", "layers"];

    /// <summary>Effects, layer styles, fonts, 3D, values defined elsewhere (slots), mattes by any other layer, skew and dashes.</summary>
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

    /// <summary>Keeps plain numbers with the same names, such as the type of a star.</summary>
    private static bool IsUnknown(JProperty part) => Unknown.Contains(part.Name) && (part.Value is JContainer || part.Name is "ddd" or "sid" or "tp");

    /// <summary>True for the y value of an easing curve's control point, below "i" or "o".</summary>
    private static bool IsSwing(JValue number)
    {
        var holder = number.Parent is JArray list ? list.Parent : number.Parent;
        return holder is JProperty { Name: "y", Parent.Parent: JProperty { Name: "i" or "o" } };
    }
}
