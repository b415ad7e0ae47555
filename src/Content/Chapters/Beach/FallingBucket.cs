using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Sits on the head of the rook in its jail. When that opens, it hops onto the roof, and a tower of the castle crumbles behind them.
/// </summary>
public sealed class FallingBucket : Component
{
    /// <summary>From the feet of a rook to the back of its head, so that one sees its face.</summary>
    private static readonly Vector2 Head = new(9 / Units.PixelsPerUnit, 77 / Units.PixelsPerUnit);

    private const float Tilt = -16;

    private const string Ruin = "beach/things/ruin";

    [Self] private readonly Animator animator = null!;

    /// <summary>The tower, if there is one.</summary>
    public GameObject? Tower { get; set; }

    /// <summary>It belongs to the prisoner until the jail opens, and then to that.</summary>
    public void SitOn(BoardJail jail)
    {
        GameObject.MoveTo(jail.SellRoot, false);
        (GameObject.Position, GameObject.Rotation, GameObject.Scale) = (Head, Tilt, new Vector2(0.8f));
        jail.Opened += () =>
        {
            GameObject.MoveTo(jail.SellRoot!.Parent);
            _ = Run(Fall);
        };
        jail.GameObject.Add(new Memory(this, jail));
    }

    private async Task Fall()
    {
        await animator.Play("drop");
        if (Tower.IfAlive() is not { } tower) return;
        Game.Sounds.PlayAt(tower.WorldPosition, "crumble");
        GameObject.Scene.Burst(tower.WorldPosition, new Particles("effects/dust")
        {
            Layer = "Gameplay",
            Burst = 20,
            Area = new Vector2(0.8f, 0.3f),
            Speed = (0.4f, 1.6f),
            Direction = (20, 160),
            Life = (0.5f, 1),
            EndScale = 2,
        });
        await Tween(0.25, Ease.QuadIn, t => tower.Scale = new Vector2(1 + 0.2f * t, 1 - 0.6f * t));
        tower.FindBelow<Sprite>()!.Picture = Game.Content.Get<Picture>(Ruin);
        await Tween(0.4, Ease.BackOut, t => tower.Scale = new Vector2(1.2f - 0.2f * t, 0.7f + 0.3f * t));
    }

    /// <summary>Where the jail was opened before the game began, all of that has happened. The bucket itself sleeps with the prisoner's place.</summary>
    private sealed class Memory(FallingBucket bucket, BoardJail jail) : Component
    {
        protected override void OnStarted()
        {
            if (!jail.Open) return;
            bucket.GameObject.MoveTo(jail.SellRoot!.Parent);
            bucket.animator.JumpTo("drop");
            if (bucket.Tower.IfAlive() is { } tower) tower.FindBelow<Sprite>()!.Picture = Game.Content.Get<Picture>(Ruin);
        }
    }
}
