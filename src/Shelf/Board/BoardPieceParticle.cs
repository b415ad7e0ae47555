using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Spawns particles, such as sand or stars, when a piece enters the cell of this object.</summary>
public sealed class BoardPieceParticle : Component
{
    [Child] private BoardPieceInteractor interactor = null!;

    /// <summary>Creates the particle object, which must destroy itself when it is finished.</summary>
    public required Func<GameObject> ParticleTemplate { get; init; }

    public Vector2 Offset { get; init; }

    protected override void OnCreated() => interactor.Entered += OnEnter;

    protected override void OnDestroyed() => interactor.Entered -= OnEnter;

    private Task OnEnter(BoardPieceInteractor _)
    {
        var particles = ParticleTemplate();
        particles.Position = GameObject.WorldPosition + Offset;
        GameObject.Scene.Add(particles);
        return Task.CompletedTask;
    }
}
