using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A square from which one comes to another part of the world: to the next one, or back to one before.</summary>
public class BoardWorldTransitioner : BoardPieceInteractor, IObjective
{
    [Inject] private readonly WorldSystem worlds = null!;
    [Inject] private readonly StoryPositionReader reader = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject(Optional = true)] private readonly WorldContext? currentWorld = null;
    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    /// <summary>
    /// The scene of the part to which it leads back. Going back finishes nothing. Without one it leads to the next part, and this one
    /// is finished.
    /// </summary>
    public string? Back { get; init; }

    /// <summary>The scene to which it leads; none where there is nothing behind it, or not yet.</summary>
    public string? Scene => Goal is var (world, chunk) ? world.Chunks[chunk].Scene.ToString() : null;

    private (World World, int Chunk)? Goal => currentWorld is not null
        && (Back is null ? (currentWorld.World, currentWorld.Chunk + 1) : worlds.Find(Back)) is { } goal && reader.Exists(goal)
            ? goal
            : null;

    bool IObjective.IsObjective(Cell cell) => Back is null && BoardPiece is { Walkable: true } piece && piece.Cell == cell && Scene is not null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        Leave(piece, board);
        await Frame();
    }

    /// <summary>From now on the child does not play here. When the child comes back, it stands before this square.</summary>
    protected void Leave(BoardPiece piece, Board board)
    {
        if (Goal is not { } goal || currentWorld is null) return;
        board.Controller?.SetDownPlaySession();
        var doorstep = FindDoorstep(piece, board);
        if (players?.Player is { } player && player.BoardPiece == piece) player.ValidatedPosition = doorstep.Centre;
        if (Back is null) currentWorld.Finish();
        currentWorld.Timer?.Stop();
        audio?.AttenuateContext(0, 1);
        if (Game.Content.Find<AudioEvent>("AudioBoardWorldTransitionEvent") is { } sound) audio?.PlayAtCamera(sound);
        _ = Run(() => Go(goal, currentWorld, piece, board, doorstep));
    }

    /// <summary>The square before this one on a straight way; who hopped here comes back to where that began.</summary>
    private static Cell FindDoorstep(BoardPiece piece, Board board)
    {
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move]) return piece.Cell;
        var way = move.To - move.From;
        return way.IsStraight ? move.To - new Cell(Math.Sign(way.X), Math.Sign(way.Y)) : move.From;
    }

    /// <summary>This ends with the part that is left. When the other one can't come, the child plays on here.</summary>
    private async Task Go((World World, int Chunk) goal, WorldContext here, BoardPiece piece, Board board, Cell doorstep)
    {
        try
        {
            // A child that has touched the way home while its piece still walked gets home, and this ends.
            if (scenes.LoadingQueue.Count > 0) await Until(() => scenes.LoadingQueue.Count == 0);
            await worlds.LoadWorld(goal.World, goal.Chunk).Loaded();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The way from {here.World} {here.Chunk} to {goal.World} {goal.Chunk}, at {this}");
            here.Timer?.Start();
            audio?.AttenuateContext(1, 1);
            piece.Cell = doorstep;
            piece.UpdatePositionFromCell();
            board.Controller?.LaunchSession();
        }
    }
}
