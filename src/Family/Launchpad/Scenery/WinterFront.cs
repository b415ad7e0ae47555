namespace Pawnhollow.Family;

/// <summary>Winter decoration that drifts in front of the islands: a snowman with a lantern, and a penguin.</summary>
internal sealed class WinterFront : Group
{
    /// <summary>Identifier of the season in the services.</summary>
    public const string Season = "winter-lights";

    private readonly Group left = new Group("Left").With(new Rocking());
    private readonly Group right = new Group("Right").With(new Rocking());

    public WinterFront() : base("Winter")
    {
        left.Holding(
            Put("apps/sea#floe", 0, 0, 1.05f),
            Put("snow/things/fir-1", -98, 4, 0.74f),
            new CharacterElement("snow/snowman", 0.66f, habit: "giggle") { IsShown = true }.At(Anchor.Bottom, 18, 0),
            Put("snow/things/lantern", 114, -6, 0.9f));
        right.Holding(
            Put("apps/sea#floe", 0, 0, 1),
            Put("snow/things/fir-2", 94, 6, 0.72f),
            new CharacterElement("snow/penguin", 0.62f, habit: "flap") { IsShown = true }.At(Anchor.Bottom, -24, -7));
        // Shown only if the season has content: with a name alone, the decoration would appear in a summer scene.
        this.With(new SeasonalVisibility { ShowDuring = [SeasonalityManager.Launchpad], IsDefaultEnabled = false })
            .Holding(left, right).For(_ => Place(206, 194, 110, 1), _ => Place(150, 140, 96, 0.78f), _ => Place(190, 176, 130, 0.86f));
    }

    private static FixedSizeImage Put(string picture, float x, float y, float size) => new FixedSizeImage(picture).Scaled(size).At(Anchor.Middle, x, y);

    private WinterFront Place(float fromLeft, float fromRight, float height, float size)
    {
        left.Sized(0, 0).Scaled(size).At(Anchor.BottomLeft, fromLeft, height + 10);
        right.Sized(0, 0).Scaled(size).At(Anchor.BottomRight, fromRight, height);
        return this;
    }
}
