using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Shows something or somebody that stands beside the board of a match, with the feet at its place.</summary>
internal sealed class Onlooker : Element
{
    /// <summary>What never moves is one picture, which is drawn much faster.</summary>
    private static readonly HashSet<string> Still =
    [
        "ball", "barrel", "beehive", "bucket", "driftwood", "ice", "log", "mushroom", "rock-2", "rock-3", "sandcastle", "sled", "starfish",
        "tall-grass",
    ];

    private readonly Bystanding who;
    private readonly Animator animator = new();

    public Onlooker(Bystanding who, string place) : base(who.Name)
    {
        this.who = who;
        Pivot = Anchor.Bottom;
        var isCreature = who.Habit is not null;
        var body = new Thing("Body")
        {
            Scale = new Vector2(who.IsMirrored ? -Units.PixelsPerUnit : Units.PixelsPerUnit, Units.PixelsPerUnit),
        };
        if (who.Sheet is not null) body.Add(new Sprite($"{place}/{who.Sheet}#{who.Name}"));
        else if (Still.Contains(who.Name)) body.Add(new Sprite($"{place}/things/{who.Name}"));
        else body.Add(new Puppet(isCreature ? $"{place}/{who.Name}" : $"{place}/things/{who.Name}"));
        if (isCreature) body.Add(new Blinking());
        body.Add(animator);
        Add(body);
    }

    public bool IsCreature => who.Habit is not null;

    /// <summary>It has a moment for itself.</summary>
    public void ShowHabit()
    {
        if (who.Habit is { } habit) _ = animator.Play(habit);
    }

    /// <summary>It is happy with both, whoever has won.</summary>
    public void JoinIn()
    {
        if (who.Joy is { } joy) _ = animator.Play(joy);
    }
}
