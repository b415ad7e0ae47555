using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Lets a piece that was taken slip out from below the other one, giggle, wave, and fold flat, as a page does. It is only seen: the piece itself
/// is gone already, and play goes on.
/// </summary>
public sealed class Farewell(int side) : Component
{
    /// <summary>Behind the piece that has taken it, in front of all others.</summary>
    private const int Order = 45;

    private const float Distance = 0.8f;
    private const double SlidingTime = 0.24;

    [Self] private readonly Animator animator = null!;

    /// <summary>Where it waves.</summary>
    public Cell Cell { get; private set; }

    /// <summary>Takes leave of a piece where it stands now, towards the side to which it looks.</summary>
    /// <param name="body">What one sees of it.</param>
    internal static void Begin(Thing body)
    {
        var puppets = body.AllBelow<Puppet>(asleepToo: true).ToArray();
        if (puppets.Length == 0) return;
        var looks = puppets[0];
        body.Scene.Add(new Thing("Farewell",
            new Puppet(looks.Drawing)
            {
                Colours = looks.Colours,
                Outfit = looks.Outfit,
                LooksLeft = looks.LooksLeft,
                Layer = "Gameplay",
                Order = Order,
            },
            new Animator(new AnimatorState("Farewell", "farewell")),
            new Farewell(looks.LooksLeft == true ? -1 : 1))
        {
            Position = body.WorldPosition,
        });
    }

    protected override void Created() => Cell = Cell.At(Thing.Position + new Vector2(side * Distance, 0));

    protected override void Started() => _ = Run(async () =>
    {
        var place = Thing.Position;
        _ = Run(async () => await Tween(SlidingTime, t => Thing.Position = place + new Vector2(side * Distance * t, 0)));
        await animator.Play("Farewell");
        Thing.Destroy();
    });
}
