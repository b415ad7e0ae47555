using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Makes what one sees of something that stands on a square: its picture or its puppet, with the feet in the right place and the shadow on
/// the ground.
/// </summary>
public static class BodyFactory
{
    /// <summary>From the middle of a square to the point on which feet stand: 62 pixels below its upper edge.</summary>
    public static readonly Vector2 Feet = new(0, (36 - 62) / Units.PixelsPerUnit);

    /// <summary>The parts of a puppet that lie on the ground.</summary>
    private static readonly string[] Shadow = ["shadow"];

    /// <summary>A picture, or something else that is drawn. What moves begins anywhere in its movement.</summary>
    public static GameObject Body(params Component[] components)
    {
        var body = new GameObject("Body", components) { Position = Feet };
        if (body.Find<Animator>() is not null) body.Add(new OffsetCycleOnStart());
        return body;
    }

    /// <summary>A puppet that one animator moves.</summary>
    /// <param name="drawing">Such as "pieces/king".</param>
    /// <param name="colours">Those of another side, such as "night".</param>
    /// <param name="animator">What it can do.</param>
    /// <param name="components">What else belongs to it.</param>
    public static GameObject Puppet(string drawing, string? colours, Animator animator, params Component[] components)
    {
        var body = new GameObject("BodyRoot", [animator, new OffsetCycleOnStart(), new Blinking(), .. components]) { Position = Feet };
        body.Add(new GameObject("Shadow", new Puppet(drawing) { Colours = colours, Only = Shadow }));
        body.Add(new GameObject("Body", new Puppet(drawing) { Colours = colours, Without = Shadow }));
        return body;
    }
}
