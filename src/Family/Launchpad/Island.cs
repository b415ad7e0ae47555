using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The island of a game with its characters and buildings, anchored at the middle of its ground. While the game is not installed, a present
/// replaces them.
/// </summary>
public sealed class Island : Element
{
    /// <summary>The middle of the ground, in pixels of the drawing.</summary>
    private static readonly Vector2 Ground = new(320, 380);

    /// <summary>Where the present stands, in pixels of the drawing.</summary>
    private static readonly Vector2 Foot = new(320, 424);

    private const float PresentSize = 1.15f;
    private const float PresentHop = 26;
    private const double JoyTime = 0.9;

    private readonly Group inhabited = new("Inhabited");
    private readonly FixedSizeImage present = new("apps/present");
    private readonly CharacterElement[] friends;

    /// <param name="app">The game of the island.</param>
    /// <param name="size">Scale of the drawing.</param>
    public Island(LaunchpadAppItem app, float size) : base(app.Id)
    {
        GameObject.Scale = new Vector2(size);
        friends = [.. app.Characters.Select(one =>
            new CharacterElement(one.Drawing, one.Size) { IsShown = true, Mood = "happy" }.At(Anchor.Bottom, one.X - Ground.X, Ground.Y - one.Y))];
        present.GameObject.Scale = new Vector2(PresentSize);
        this.Holding(
            Layer(app, "land"),
            present.At(Anchor.Middle, Foot.X - Ground.X, Ground.Y - Foot.Y),
            inhabited.At(Anchor.Middle).Holding(Layer(app, "parts")).Holding(app.AnimatedParts.Select(part => Move(app, part))).Holding(friends));
        IsInstalled = true;
    }

    /// <summary>Whether the game is installed: shows the characters and buildings, else the present.</summary>
    public bool IsInstalled
    {
        get => inhabited.GameObject.Active;
        set => (inhabited.GameObject.Active, present.GameObject.Active) = (value, !value);
    }

    /// <summary>Names of the pictures to load before the island is shown.</summary>
    public static IEnumerable<string> Pictures(LaunchpadAppItem app) =>
        [$"{app.Island}#land", $"{app.Island}#parts", .. app.AnimatedParts.Select(part => $"{app.Island}#{part.Name}")];

    /// <summary>Makes the characters jump for joy, or the present hop while the game is not installed.</summary>
    public void Cheer() => _ = Run(async () =>
    {
        if (!IsInstalled) _ = present.Hop(PresentHop, JoyTime / 3);
        foreach (var characterElement in friends) characterElement.Cheer();
        await RealSeconds(JoyTime);
        foreach (var characterElement in friends) characterElement.Cheer(false);
    });

    private static FixedSizeImage Layer(LaunchpadAppItem app, string name) => new FixedSizeImage($"{app.Island}#{name}").At(Anchor.Middle, -Ground.X, Ground.Y);

    /// <summary>Creates an animated part, which turns around its pivot.</summary>
    private static Group Move(LaunchpadAppItem app, IslandPart part)
    {
        var pin = new Group(part.Name).At(Anchor.Middle, part.X - Ground.X, Ground.Y - part.Y);
        return pin.With(part.Moves()).Holding(new FixedSizeImage($"{app.Island}#{part.Name}").At(Anchor.Middle, -part.X, part.Y));
    }
}
