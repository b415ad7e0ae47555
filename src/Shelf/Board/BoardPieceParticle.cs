using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Spawns particles, such as sand or stars, when a piece enters the cell of this object.</summary>
public sealed class BoardPieceParticle : Component
{
    /// <summary>The interactor of the board object. By default the one on the same object or below it.</summary>
    [Child] public BoardPieceInteractor Interactor { get; init; } = null!;

    /// <summary>Creates the particle object, which must destroy itself when it is finished.</summary>
    public required Func<GameObject> ParticleTemplate { get; init; }

    public Vector2 Offset { get; init; }

    protected override void OnCreated() => Interactor.Entered += OnEnter;

    protected override void OnDestroyed() => Interactor.Entered -= OnEnter;

    private Task OnEnter(BoardPieceInteractor _)
    {
        var particles = ParticleTemplate();
        particles.Position = GameObject.WorldPosition + Offset;
        GameObject.Scene.Add(particles);
        return Task.CompletedTask;
    }
}
