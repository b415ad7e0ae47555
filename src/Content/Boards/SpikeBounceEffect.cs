using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Makes spikes wobble, with a "boing", when they knock back a piece that has stopped on them.</summary>
public sealed class SpikeBounceEffect : Component
{
    [Self] private readonly KnockbackTrap trap = null!;

    protected override void OnCreated() => trap.Triggered += piece =>
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "boing");
        if (GameObject.Child("Body") is { } body) _ = Run(() => Shake(body));
        return Task.CompletedTask;
    };

    private async Task Shake(GameObject body) => await Tween(0.5, t =>
    {
        var swing = MathF.Sin(t * MathF.PI * 5) * (1 - t);
        body.Scale = new Vector2(1 + 0.06f * swing, 1 - 0.12f * swing);
    });
}
