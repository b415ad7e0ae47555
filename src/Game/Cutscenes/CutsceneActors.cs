using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Creates characters and objects for a <see cref="CutsceneView"/>, in the size of their drawings, with the feet at their position.
/// </summary>
public static class CutsceneActors
{
    /// <summary>Creates an animated character.</summary>
    /// <param name="drawing">Name of the puppet, such as "pieces/king".</param>
    /// <param name="colours">Name of a colour variant, such as "night".</param>
    /// <param name="isDressed">Whether it wears the player's outfit.</param>
    public static GameObject Make(string drawing, string? colours = null, bool isDressed = false)
    {
        var body = new GameObject("Body", new Puppet(drawing) { Colours = colours }, new Animator(), new Blinking())
        {
            Scale = Puppet.ScaleOnScreen(1),
        };
        if (isDressed) body.Add(new BoardPieceOutfitter());
        return new GameObject(drawing) { body };
    }

    /// <summary>Creates an animated object that was drawn in the size of the boards, such as a gate.</summary>
    public static GameObject MakeThing(string drawing) => new(drawing)
    {
        new GameObject("Body", new Puppet(drawing), new Animator()) { Scale = new Vector2(Units.PixelsPerUnit) },
    };

    /// <summary>Creates a static picture.</summary>
    public static GameObject MakePicture(string name) => new(name)
    {
        new GameObject("Body", new Sprite(name)) { Scale = new Vector2(Units.PixelsPerUnit) },
    };
}
