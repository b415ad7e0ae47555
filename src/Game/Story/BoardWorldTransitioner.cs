using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A square at the end of a part of the world, from which one comes to the next part.</summary>
public class BoardWorldTransitioner : BoardPieceInteractor
{
    private static readonly AudioEvent Sound = new("effects/travel");

    [Inject] private readonly WorldSystem worlds = null!;
    [Inject] private readonly WorldContext currentWorld = null!;
    [Inject] private readonly WorldSettings settings = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;
    [Inject(Optional = true)] private readonly ILevelAnalytics? analytics = null;

    /// <summary>Where it leads; without one, to the next part of the same world.</summary>
    public (World World, int Chunk)? Next { get; init; }

    /// <summary>The scene of an earlier part, for a way back. Nothing is finished then.</summary>
    public string? Back { get; init; }

    /// <summary>The turn only ends when nobody comes to take over: so the child is found before this square, and not on it.</summary>
    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        var next = GoToNextWorld();
        await Until(() => next.IsDone || next.Failure is not null);
    }

    protected SceneAsyncOperation GoToNextWorld()
    {
        if (Back is null)
        {
            currentWorld.FinishWorld();
            analytics?.NotifyWorldEnd(currentWorld);
        }
        currentWorld.Timer?.Stop();
        var (world, chunk) = FindGoal();
        var next = worlds.LoadWorld(world, chunk);
        audio?.AttenuateContext(0, 1);
        audio?.PlayAtCamera(Game.Content.Find<AudioEvent>("AudioBoardWorldTransitionEvent") ?? Sound);
        return next;
    }

    private (World World, int Chunk) FindGoal() => Back is null
        ? Next ?? (currentWorld.World, currentWorld.Chunk + 1)
        : settings.Find(Back) ?? throw new InvalidOperationException($"{this} leads back to {Back}, which is no part of a world.");
}
