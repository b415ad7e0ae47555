using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>A game in the apps hub, with its name and a button that opens it. Shows a present if it is not installed.</summary>
public sealed class RadialCarouselItem : Element
{
    private const float TopSize = 0.86f;
    private const float SideSize = 0.62f;
    private const float LogoSize = 0.84f;

    /// <summary>Distance from the top of the planet at which the name has disappeared, in places.</summary>
    private const float LogoReach = 0.5f;

    /// <summary>How far the name sinks while it disappears, in canvas units.</summary>
    private const float LogoYMovement = 120;

    private readonly Island island;
    private readonly Group logo = new("Name");

    /// <param name="app">The game to show.</param>
    /// <param name="isHere">Whether the game is installed.</param>
    /// <param name="opened">Opens the game or its store page. Null if neither is available.</param>
    /// <param name="touched">Called when the island is tapped.</param>
    public RadialCarouselItem(LaunchpadAppItem app, bool isHere, Action? opened, Action touched) : base($"place {app.Id}")
    {
        island = new Island(app, TopSize) { IsInstalled = isHere };
        var touches = new TouchArea();
        touches.Clicked += _ => touched();
        this.Holding(
            new Group("ground").Sized(470, 300).At(Anchor.Middle, 0, 40).With(touches),
            island,
            logo.At(Anchor.Middle).Holding(
                new FixedSizeImage(app.Logo).Scaled(LogoSize).At(Anchor.Middle, 0, -122)));
        if (opened is not null) logo.Add(isHere ? new PrimaryButton(opened, 104).At(Anchor.Middle, 0, -226) : MakeOffer(opened).At(Anchor.Middle, 0, -211));
    }

    public void Cheer() => island.Cheer();

    /// <summary>Updates the sizes of island and name for a distance from the top of the planet, in places.</summary>
    public void Follow(float away)
    {
        var distance = Math.Min(MathF.Abs(away), 1);
        island.GameObject.Scale = new Vector2(TopSize + (SideSize - TopSize) * distance);
        island.Touchable = distance == 0;
        var left = Math.Max(0, 1 - distance / LogoReach);
        logo.GameObject.Active = left > 0;
        logo.GameObject.Scale = new Vector2(Math.Max(left, 0.01f));
        logo.Shift = new Vector2(0, -LogoYMovement * (1 - left));
    }

    private static Element MakeOffer(Action opened)
    {
        var paper = new Row(0, "install") { new Image("label") { IsFree = true }.Fill() }
            .Holding(new Label(fontSize: 28) { SmallestSize = 18 }.Localized("Launchpad.Install")).Padded(24, 10);
        var touches = new TouchArea();
        touches.Clicked += _ => opened();
        return paper.With(touches);
    }
}
