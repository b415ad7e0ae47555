using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Creates the visible body of an object on a cell: a picture or a puppet, with its feet at the right point and its shadow on the ground.
/// </summary>
public static class BodyFactory
{
    /// <summary>Offset from the centre of a cell to the point where feet stand, 62 pixels below its upper edge.</summary>
    public static readonly Vector2 Feet = new(0, (36 - 62) / Units.PixelsPerUnit);

    /// <summary>Parts of a puppet that are on the ground.</summary>
    private static readonly string[] Shadow = ["shadow"];

    /// <summary>Creates a body from a picture or other visuals. If it has an animator, its loop starts at a random point.</summary>
    public static GameObject Body(params Component[] components)
    {
        var body = new GameObject("Body", components) { Position = Feet };
        if (body.Find<Animator>() is not null) body.Add(new OffsetCycleOnStart());
        return body;
    }

    /// <summary>Creates a puppet whose body and shadow share one animator.</summary>
    /// <param name="drawing">Name of the drawing, such as "pieces/king".</param>
    /// <param name="colours">Colour scheme of a side, such as "night"; null for the original colours.</param>
    /// <param name="animator">Animator with the states of the puppet.</param>
    /// <param name="components">Additional components.</param>
    public static GameObject Puppet(string drawing, string? colours, Animator animator, params Component[] components)
    {
        var body = new GameObject("BodyRoot", [animator, new OffsetCycleOnStart(), new Blinking(), .. components]) { Position = Feet };
        body.Add(new GameObject("Shadow", new Puppet(drawing) { Colours = colours, Only = Shadow }));
        body.Add(new GameObject("Body", new Puppet(drawing) { Colours = colours, Without = Shadow }));
        return body;
    }
}
