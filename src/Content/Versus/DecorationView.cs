using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Shows an object or a creature beside the board of a match, with its feet at its position. A creature answers a touch.</summary>
internal sealed class DecorationView : Element
{
    /// <summary>Objects that never move. Each is drawn as a single picture, which is much faster.</summary>
    private static readonly HashSet<string> StaticObjects =
    [
        "ball", "barrel", "beehive", "bucket", "driftwood", "ice", "log", "mushroom", "rock-2", "rock-3", "sandcastle", "sled", "starfish",
        "tall-grass",
    ];

    private const double AppearingTime = 0.4;

    /// <summary>Touchable width and height of a creature, in pixels of its drawing.</summary>
    private const float TouchableSize = 90;

    private readonly Decoration decoration;
    private readonly Animator animator = new();
    private readonly GameObject body;

    public DecorationView(Decoration decoration, string landscape) : base(decoration.Name)
    {
        this.decoration = decoration;
        Pivot = Anchor.Bottom;
        body = new GameObject("Body") { Scale = FullSize };
        if (decoration.Sheet is not null) body.Add(new Sprite($"{landscape}/{decoration.Sheet}#{decoration.Name}"));
        else if (StaticObjects.Contains(decoration.Name)) body.Add(new Sprite($"{landscape}/things/{decoration.Name}"));
        else body.Add(new Puppet(IsCreature ? $"{landscape}/{decoration.Name}" : $"{landscape}/things/{decoration.Name}"));
        body.Add(animator);
        Add(body);
        if (!IsCreature) return;
        body.Add(new Blinking());
        this.Sized(TouchableSize, TouchableSize);
        var touch = new TouchArea();
        touch.Clicked += _ => Answer();
        GameObject.Add(touch);
    }

    public bool IsCreature => decoration.IdleClip is not null;

    private Vector2 FullSize => new(decoration.IsMirrored ? -Units.PixelsPerUnit : Units.PixelsPerUnit, Units.PixelsPerUnit);

    /// <summary>Pops up after this many seconds.</summary>
    public void Appear(double after) => _ = Run(async () =>
    {
        body.Scale = default;
        await Seconds(after);
        await Tween(AppearingTime, Ease.BackOut, t => body.Scale = FullSize * t);
    });

    /// <summary>Plays the idle animation of a creature.</summary>
    public void PlayIdle()
    {
        if (decoration.IdleClip is { } habit) _ = animator.Play(habit);
    }

    /// <summary>Ignored while the creature moves, so that a second touch does not start the animation again.</summary>
    private void Answer()
    {
        if (animator.State == "Idle") PlayIdle();
    }

    /// <summary>Plays the joyful animation at the end of a match, no matter who has won.</summary>
    public void Celebrate()
    {
        if (decoration.CelebrationClip is { } joy) _ = animator.Play(joy);
    }
}
