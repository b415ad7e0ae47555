using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A bucket on the head of the rook in its jail. When the jail opens, the bucket hops onto the roof, and a tower of the castle crumbles.
/// </summary>
public sealed class FallingBucket : Component
{
    /// <summary>Position of the back of a rook's head above its feet, so that the face stays visible.</summary>
    private static readonly Vector2 Head = new(9 / Units.PixelsPerUnit, 77 / Units.PixelsPerUnit);

    private const float Tilt = -16;

    private const string Ruin = "beach/things/ruin";

    [Self] private readonly Animator animator = null!;

    /// <summary>The tower that crumbles, or null.</summary>
    public GameObject? Tower { get; set; }

    /// <summary>Attaches the bucket to the prisoner until the jail opens, and then to the jail.</summary>
    public void AttachTo(BoardJail jail)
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

    /// <summary>
    /// Shows the final state if the jail was opened in an earlier session. It is on the jail, because the bucket is inactive together with
    /// the prisoner.
    /// </summary>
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
