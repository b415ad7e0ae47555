using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Helps a player who does not know what to do, with one hint at a time: a tutorial first, otherwise a hand on the next thing to touch or
/// an arrow to the next goal. A scene calls <see cref="Install"/>, then adds <see cref="GameObject"/>.
/// </summary>
public sealed class HintSystem
{
    private const int OverControls = 15;
    private const int OverSheets = 90;

    /// <summary>Scale of the hand, relative to its picture.</summary>
    private const float HandScale = 0.8f;

    /// <summary>Distance between the middle of the compass and the edge of the window.</summary>
    private const float EdgeDistance = 66;

    private static readonly BeaconType Arrow = new();

    private HintSystem(TutoHand hand, HintFinder finder, BeaconSystem beacons, TutorialManager lessons, Container services)
    {
        IdleHint = new IdleHint(hand, finder.FindNextTouch) { Tutorials = lessons };
        var marker = new ObjectiveMarker(finder, IdleHint) { Template = MakeArrow };
        services.Bind<IGoalMarker>(marker);
        Hand = MakeCanvas(hand, OverControls);
        Switch = new Toggle(icon: "help").With(new BeaconSystemToggler()).At(CornerLayout.Help);
        GameObject = new GameObject("Helper", beacons, new AssistModeController(), lessons, finder, IdleHint)
        {
            Hand.GameObject,
            new GameObject("Way", marker) { IgnoresPause = true },
            MakeForButtons(),
        };
    }

    /// <summary>Lets the player turn the arrows to the next goal on or off.</summary>
    public Toggle Switch { get; }

    public GameObject GameObject { get; }

    /// <summary>Shows the next touch on the boards.</summary>
    public IdleHint IdleHint { get; }

    /// <summary>The canvas of the hand, above all controls.</summary>
    public Canvas Hand { get; }

    /// <summary>Creates the hint system of a scene with boards and binds its services.</summary>
    public static HintSystem Install(Container services)
    {
        var hand = new TutoHand();
        var (finder, beacons, lessons) = (new HintFinder(), new BeaconSystem(), new TutorialManager(hand));
        services.Bind(finder);
        services.Bind(beacons);
        services.Bind(lessons);
        return new HintSystem(hand, finder, beacons, lessons, services);
    }

    /// <summary>
    /// Creates a hand that points at the primary control of the scene or of the sheet in front, for children who can't read.
    /// </summary>
    public static GameObject MakeForButtons()
    {
        var hand = new TutoHand();
        var helper = new GameObject("Button helper", new IdleHint(hand, FindButton)) { MakeCanvas(hand, OverSheets).GameObject };
        helper.IgnoresPause = true;
        return helper;

        // A user who is typing needs no help.
        Vector2? FindButton() => hand.Game.Input.Focus.WantsText ? null
            : hand.Game.Scenes.All<Control>().FirstOrDefault(control => control.IsInviting)?.WorldCentre;
    }

    /// <summary>Creates only the hand, for a scene without boards of the story.</summary>
    /// <param name="find">Returns the world position to point at, or null.</param>
    public static GameObject Make(Func<Vector2?> find)
    {
        var hand = new TutoHand();
        return new GameObject("Helper", new IdleHint(hand, find)) { MakeCanvas(hand, OverControls).GameObject };
    }

    /// <summary>
    /// Creates the arrow that points to the next goal when that is out of view. Add it behind all controls, which it avoids.
    /// </summary>
    public GameObject MakeCompass(HudObstacles obstacles)
    {
        var compass = new GameObject("Compass", new BeaconCompassRenderer(), new BeaconCompass
        {
            PositionMode = BeaconCompassPosition.CameraBorder,
            PositionModeCameraBorderOffset = EdgeDistance,
            // A goal in view needs no compass.
            BeaconVisibilityRadius = float.PositiveInfinity,
            Obstacles = () => obstacles.Shown.Select(CanvasBox),
        })
        {
            new GameObject("Glow", new Sprite("markers/compass#compass-glow")),
            new GameObject("Arrow", new Sprite("markers/compass#compass-arrow")),
        };
        compass.Scale = new Vector2(Units.PixelsPerUnit);
        return compass;
    }

    private static Canvas MakeCanvas(TutoHand hand, int order)
    {
        var large = new GameObject("Large") { new GameObject("Hand", new Sprite("markers/hand"), hand) };
        large.Scale = new Vector2(HandScale * Units.PixelsPerUnit);
        return new Canvas("Hand", order) { large };
    }

    private static GameObject MakeArrow()
    {
        var root = new GameObject("Root")
        {
            new GameObject("Glow", new Sprite("markers/beacon#beacon-glow") { Origin = new SKPoint(0, 18) }),
            new GameObject("Arrow", new Sprite("markers/beacon#beacon-arrow") { Origin = new SKPoint(0, 18) }),
        };
        return new GameObject("Beacon", new Beacon { Type = Arrow, CullingRadius = 0 }, new BoardObjectRenderer(), new BoardBeaconRenderer { Root = root })
        {
            root,
        };
    }

    /// <summary>The bounds of an element on its canvas, measured upwards from the middle.</summary>
    private static SKRect CanvasBox(Element element)
    {
        var (middle, size) = (element.Canvas!.FromScreen(element.ScreenPosition), element.Size);
        return SKRect.Create(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
    }
}
