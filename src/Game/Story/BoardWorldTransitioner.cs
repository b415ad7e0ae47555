using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A cell that leads to another part of the world: the next one, or a previous one.</summary>
public class BoardWorldTransitioner : BoardPieceInteractor, IObjective
{
    [Inject] private readonly WorldSystem worlds = null!;
    [Inject] private readonly StoryPositionReader reader = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject(Optional = true)] private readonly WorldContext? currentWorld = null;
    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;
    [Inject] private readonly AudioSystem audio = null!;

    /// <summary>
    /// The scene of the part to return to, without completing this one. If null, the cell completes this part and leads to the next one.
    /// </summary>
    public string? Back { get; init; }

    /// <summary>The part that follows when this one is completed, also one of another world. By default the next one of this world.</summary>
    public (World World, int Chunk)? Next
    {
        get => field ?? (currentWorld is { World: var world } && world.FindNext(currentWorld.Chunk) is { } next ? (world, next) : null);
        init;
    }

    /// <summary>The scene to which the cell leads, or null if that does not exist (yet).</summary>
    public string? Scene => Goal is var (world, chunk) ? world.Chunks[chunk].Scene.ToString() : null;

    private (World World, int Chunk)? Goal => (Back is null ? Next : worlds.Find(Back)) is { } goal && reader.Exists(goal) ? goal : null;

    public override bool IsExit => true;

    bool IObjective.IsObjective(Cell cell) => Back is null && BoardPiece is { Walkable: true } piece && piece.Cell == cell && Scene is not null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        Leave(piece, board);
        await Frame();
    }

    /// <summary>Ends the play session and loads the other part. Stores the cell before this one as the position to return to.</summary>
    protected void Leave(BoardPiece piece, Board board)
    {
        if (Goal is not { } goal || currentWorld is null) return;
        board.Controller?.SetDownPlaySession();
        var returnCell = FindReturnCell(piece, board);
        if (players?.Player is { } player && player.BoardPiece == piece) player.ValidatedPosition = returnCell.Centre;
        if (Back is null) currentWorld.Finish();
        currentWorld.Timer?.Pause(true);
        audio.AttenuateContext(0, 1);
        if (Game.Content.Find<AudioEvent>("AudioBoardWorldTransitionEvent") is { } sound) audio.PlayAtCamera(sound);
        _ = Run(() => LoadGoal(goal, currentWorld, piece, board, returnCell));
    }

    /// <summary>
    /// Where the piece stands when the player returns: the last cell before the gate, or the start of the move if it was a knight's jump.
    /// </summary>
    private static Cell FindReturnCell(BoardPiece piece, Board board)
    {
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move]) return piece.Cell;
        var direction = move.To - move.From;
        return direction.IsStraight ? move.To - new Cell(Math.Sign(direction.X), Math.Sign(direction.Y)) : move.From;
    }

    /// <summary>
    /// Loads the other part. This routine ends when the old scene is unloaded. If the load fails, the player continues here.
    /// </summary>
    private async Task LoadGoal((World World, int Chunk) goal, WorldContext here, BoardPiece piece, Board board, Cell returnCell)
    {
        try
        {
            // The player may have tapped the exit to the title while the piece was walking. That load wins, and unloading the scene ends
            // this routine.
            if (scenes.LoadingQueue.Count > 0) await Until(() => scenes.LoadingQueue.Count == 0);
            await worlds.LoadWorld(goal.World, goal.Chunk).Loaded();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"{goal.World} {goal.Chunk} could not be loaded from {here.World} {here.Chunk} at {this}. "
                + "The player stays in the old scene");
            here.Timer?.Pause(false);
            audio.AttenuateContext(1, 1);
            piece.Cell = returnCell;
            piece.UpdatePositionFromCell();
            board.Controller?.LaunchSession();
        }
    }
}
