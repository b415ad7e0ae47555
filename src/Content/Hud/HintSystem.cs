using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Whatever helps a child who does not know what to do, one at a time: the hand shows what to touch, an arrow whither to go, and a lesson
/// comes before both. A scene installs it with its services and then adds its <see cref="GameObject"/>.
/// </summary>
public sealed class HintSystem
{
    private const int OverControls = 15;

    /// <summary>Of the hand, beside its drawing.</summary>
    private const float Size = 0.8f;

    /// <summary>How far the middle of the compass stays from the edge of the window.</summary>
    private const float FromEdge = 66;

    private static readonly BeaconType Arrow = new();

    private HintSystem(TutoHand hand, HintFinder finder, BeaconSystem beacons, TutorialManager lessons)
    {
        var waiting = new IdleHint(hand, finder.FindNextTouch);
        var marker = new ObjectiveMarker(finder, waiting) { Template = MakeArrow };
        Hand = MakeCanvas(hand);
        Switch = new Toggle(icon: "help").With(new BeaconSystemToggler()).At(CornerLayout.Help);
        GameObject = new GameObject("Helper", beacons, new AssistModeController(), lessons, finder, waiting)
        {
            Hand.GameObject,
            new GameObject("Way", marker) { IgnoresPause = true },
        };
    }

    /// <summary>With it the child chooses whether it is shown the way.</summary>
    public Toggle Switch { get; }

    public GameObject GameObject { get; }

    /// <summary>On which the hand comes, before all controls.</summary>
    public Canvas Hand { get; }

    /// <summary>Makes all of this help for a scene with boards, and binds what others ask for.</summary>
    public static HintSystem Install(Container services)
    {
        var hand = MakeHand();
        var (finder, beacons, lessons) = (new HintFinder(), new BeaconSystem(), new TutorialManager(hand));
        services.Bind(finder);
        services.Bind(beacons);
        services.Bind(lessons);
        return new HintSystem(hand, finder, beacons, lessons);
    }

    /// <summary>Makes the hand alone, for a screen with one thing to do.</summary>
    public static GameObject Make(Element target)
    {
        var hand = MakeHand();
        return new GameObject("Helper", new IdleHint(hand, () => target.WorldPosition)) { MakeCanvas(hand).GameObject };
    }

    /// <summary>Points to where the way leads, when that is out of sight. It belongs below all controls, and stays beside them.</summary>
    public GameObject MakeCompass(HudObstacles obstacles)
    {
        var compass = new GameObject("Compass", new BeaconCompassRenderer(), new BeaconCompass
        {
            PositionMode = BeaconCompassPosition.CameraBorder,
            PositionModeCameraBorderOffset = FromEdge,
            // Whatever is in view needs none.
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

    private static TutoHand MakeHand() =>
        new() { HandIdle = "markers/hand", HandFingerUp = "markers/hand-up", HandFingerDown = "markers/hand-down" };

    private static Canvas MakeCanvas(TutoHand hand)
    {
        var large = new GameObject("Large") { new GameObject("Hand", new Sprite("markers/hand"), hand) };
        large.Scale = new Vector2(Size * Units.PixelsPerUnit);
        return new Canvas("Hand", OverControls) { large };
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

    /// <summary>What an element covers of its canvas, upwards from the middle.</summary>
    private static SKRect CanvasBox(Element element)
    {
        var (middle, size) = (element.Canvas!.FromScreen(element.ScreenPosition), element.Size);
        return SKRect.Create(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
    }
}
