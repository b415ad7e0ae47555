using System.Numerics;

namespace Pawnhollow;

/// <summary>Animates a new piece into its slot of the piece bar, or into the bag if the bar is hidden.</summary>
public sealed class BoardPieceItemChessAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly ChessPieceMenuView chessPieceMenuView = null!;

    /// <summary>Offset from its slot to the point where the piece lands, in canvas units.</summary>
    public Vector2 DisappearOffset { get; init; }

    /// <summary>
    /// Creates the particles that the piece leaves behind on its flight to the slot. Set <see cref="Particles.StaysInWorld"/>, or they fly
    /// along with it.
    /// </summary>
    public Func<Particles>? Trail { get; init; }

    public override async Task PickUp(ItemFlight itemFlight)
    {
        if (itemFlight.Item is not ChessPiece piece || chessPieceMenuView.GetChessPieceView(piece.Id) is not { } button) return;
        if (itemFlight.Figure.GameObject.FindBelow<ChessPieceAnimator>() is { } animator) animator.Mood = Mood.Happy;
        await Appear(itemFlight);
        if (Trail is not null) _ = Run(() => LeaveTrail(itemFlight.Figure, Trail()));
        if (!button.IsActive)
        {
            await PutIntoBag(itemFlight);
            return;
        }
        await itemFlight.FlyTo(button.Seat, DisappearTime, DisappearEase, ChessPieceView.PieceSize, DisappearScaleEase, DisappearOffset);
        // From now on the slot shows the piece.
        button.Visible = true;
        itemFlight.Figure.GameObject.Active = false;
        itemFlight.Arrive();
        Play(AudioArrived);
        await button.Cheer();
    }

    /// <summary>Moves the source of the particles with the piece until that has landed, then waits for the last ones.</summary>
    private async Task LeaveTrail(Element figure, Particles particles)
    {
        var trail = new GameObject("Trail", particles) { Position = figure.WorldPosition, IgnoresPause = IsInRealTime };
        GameObject.Scene.Add(trail);
        for (; figure.IsActive; await Frame()) trail.Position = figure.WorldPosition;
        particles.Stop();
        await Until(() => !particles.IsPlaying);
        trail.Destroy();
    }
}
