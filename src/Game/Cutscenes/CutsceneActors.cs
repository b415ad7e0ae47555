using System.Numerics;

namespace Pawnhollow;

/// <summary>Makes those who play on a <see cref="CutsceneView"/>: as large as they were drawn, with their feet at their place.</summary>
public static class CutsceneActors
{
    /// <summary>Makes a character who can move.</summary>
    /// <param name="drawing">Such as "pieces/king".</param>
    /// <param name="colours">Those of another side, such as "night".</param>
    /// <param name="isDressed">Whether it wears what the child chose.</param>
    public static GameObject Make(string drawing, string? colours = null, bool isDressed = false)
    {
        var body = new GameObject("Body", new Puppet(drawing) { Colours = colours }, new Animator(), new Blinking())
        {
            Scale = Puppet.ScaleOnScreen(1),
        };
        if (isDressed) body.Add(new BoardPieceOutfitter());
        return new GameObject(drawing) { body };
    }

    /// <summary>Something that moves and was drawn as large as on a board, such as a gate.</summary>
    public static GameObject MakeThing(string drawing) => new(drawing)
    {
        new GameObject("Body", new Puppet(drawing), new Animator()) { Scale = new Vector2(Units.PixelsPerUnit) },
    };

    /// <summary>A picture.</summary>
    public static GameObject MakePicture(string name) => new(name)
    {
        new GameObject("Body", new Sprite(name)) { Scale = new Vector2(Units.PixelsPerUnit) },
    };
}
