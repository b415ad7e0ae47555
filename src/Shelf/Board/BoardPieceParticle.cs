using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Lets something fly up when a piece steps on a thing, such as sand or stars.</summary>
public sealed class BoardPieceParticle : Component
{
    [Child] private BoardPieceInteractor interactor = null!;

    /// <summary>Makes what flies up. It vanishes by itself.</summary>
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
