using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// The villain on a floe. When the player comes near, he stamps his foot, so that the ice breaks and he drifts away; he stays there in
/// later sessions.
/// </summary>
[Stored("Adrift")]
public sealed class VillainOnFloe : Component, ISaveCallbackReceiver
{
    private const double DriftTime = 8;

    /// <summary>Angle by which the floe rocks, in degrees, and duration of one cycle, in seconds.</summary>
    private const float Rocking = 2.5f;
    private const double Period = 3.4;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether the player has come near, in this session or an earlier one.</summary>
    [Stored("isAfloat")] private bool isAfloat;

    /// <summary>Whether the ice has broken, so that the floe rocks.</summary>
    private bool isLoose;

    /// <summary>The cells on which he notices the player's piece.</summary>
    public required IReadOnlyCollection<Cell> Sensed { get; init; }

    /// <summary>Where the floe comes to rest.</summary>
    public required Cell End { get; init; }

    public void OnAfterLoad()
    {
        if (!isAfloat) return;
        isLoose = true;
        GameObject.WorldPosition = End.Centre;
        animator.JumpTo("Sulk");
    }

    protected override void Update()
    {
        if (isLoose) GameObject.Rotation = Rocking * MathF.Sin((float)(Game.Clock.Ambient.Time / Period * Math.Tau));
        if (isAfloat || players.Player is not { } king || !Sensed.Contains(king.BoardPiece.Cell)) return;
        isAfloat = true;
        _ = Run(BreakFloe);
    }

    private async Task BreakFloe()
    {
        await animator.Play("Stamp");
        Game.Sounds.PlayAt(GameObject.WorldPosition, "crumble");
        foreach (var direction in (FloatRange[])[(15, 70), (110, 165)])
        {
            GameObject.Scene.Burst(GameObject.WorldPosition, new Particles("effects/drop", "effects/foam")
            {
                Layer = "Gameplay",
                Burst = 10,
                Speed = (1, 2.6f),
                Direction = direction,
                Acceleration = new(0, -6),
                Life = (0.5f, 0.9f),
                Size = (0.4f, 0.8f),
            });
        }
        Game.Sounds.PlayAt(GameObject.WorldPosition, "splash");
        isLoose = true;
        var start = GameObject.WorldPosition;
        _ = Run(async () =>
        {
            await animator.Play("Enter");
            await animator.Play("Sulk");
        });
        await Tween(DriftTime, Ease.QuadInOut, t => GameObject.WorldPosition = Vector2.Lerp(start, End.Centre, t));
    }
}
