using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Shows a thing or a friend that stands beside the board of a match, with the feet at its place.</summary>
internal sealed class DecorationView : Element
{
    /// <summary>What never moves is one picture, which is drawn much faster.</summary>
    private static readonly HashSet<string> Still =
    [
        "ball", "barrel", "beehive", "bucket", "driftwood", "ice", "log", "mushroom", "rock-2", "rock-3", "sandcastle", "sled", "starfish",
        "tall-grass",
    ];

    private const double AppearingTime = 0.4;

    private readonly Decoration who;
    private readonly Animator animator = new();
    private readonly GameObject body;

    public DecorationView(Decoration who, string landscape) : base(who.Name)
    {
        this.who = who;
        Pivot = Anchor.Bottom;
        var isCreature = who.IdleClip is not null;
        body = new GameObject("Body") { Scale = FullSize };
        if (who.Sheet is not null) body.Add(new Sprite($"{landscape}/{who.Sheet}#{who.Name}"));
        else if (Still.Contains(who.Name)) body.Add(new Sprite($"{landscape}/things/{who.Name}"));
        else body.Add(new Puppet(isCreature ? $"{landscape}/{who.Name}" : $"{landscape}/things/{who.Name}"));
        if (isCreature) body.Add(new Blinking());
        body.Add(animator);
        Add(body);
    }

    public bool IsCreature => who.IdleClip is not null;

    private Vector2 FullSize => new(who.IsMirrored ? -Units.PixelsPerUnit : Units.PixelsPerUnit, Units.PixelsPerUnit);

    /// <summary>Pops up, so many seconds from now.</summary>
    public void Appear(double after) => _ = Run(async () =>
    {
        body.Scale = default;
        await Seconds(after);
        await Tween(AppearingTime, Ease.BackOut, t => body.Scale = FullSize * t);
    });

    /// <summary>It has a moment for itself.</summary>
    public void ShowHabit()
    {
        if (who.IdleClip is { } habit) _ = animator.Play(habit);
    }

    /// <summary>It is happy with both, no matter who has won.</summary>
    public void JoinIn()
    {
        if (who.Joy is { } joy) _ = animator.Play(joy);
    }
}
