namespace Pawnhollow;

/// <summary>A square at the end of a part of the world, from which one comes to the next part.</summary>
public class BoardWorldTransitioner : BoardPieceInteractor
{
    private static readonly AudioEvent Sound = new("effects/travel");

    [Inject] private readonly WorldSystem worlds = null!;
    [Inject] private readonly WorldContext currentWorld = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;
    [Inject(Optional = true)] private readonly ILevelAnalytics? analytics = null;

    /// <summary>Where it leads; without one, to the next part of the same world.</summary>
    public (World World, int Chunk)? Next { get; init; }

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        GoToNextWorld();
        await Frame();
    }

    protected void GoToNextWorld()
    {
        currentWorld.FinishWorld();
        analytics?.NotifyWorldEnd(currentWorld);
        currentWorld.Timer.Stop();
        var (world, chunk) = Next ?? (currentWorld.World, currentWorld.Chunk + 1);
        _ = worlds.LoadWorld(world, chunk);
        audio?.AttenuateContext(0, 1);
        audio?.PlayAtCamera(Game.Content.Find<AudioEvent>("AudioBoardWorldTransitionEvent") ?? Sound);
    }
}
