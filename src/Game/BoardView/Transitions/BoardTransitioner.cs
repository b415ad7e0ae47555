using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// A cell that moves the player's piece to another board, such as the entrance of a cave, or to another cell of the same one.
/// </summary>
public sealed class BoardTransitioner : BoardPieceInteractor, ITransporter
{
    /// <summary>The colour of night in the game, almost black.</summary>
    private static readonly SKColor Night = new(0x2a, 0x16, 0x30);

    [Inject] private readonly BoardTransitionFadeSystem fade = null!;
    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;
    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;
    [Inject] private readonly AudioSystem audio = null!;

    public required BoardTransition Transition { get; init; }

    public Board BoardToEnter { get; set; } = null!;

    /// <summary>The cell on which the piece arrives; null for the cell with the same coordinates.</summary>
    public Cell? NewPosition { get; set; }

    /// <summary>Enters the play board of <see cref="BoardToEnter"/> instead of that board itself.</summary>
    public bool UseSelfBoard { get; init; } = true;

    protected override void OnCreated()
    {
        // Add the fade only to scenes that have such a transition.
        if (!fade.IsAlive) GameObject.Scene.Add(new GameObject("Fade", fade));
    }

    public Cell? Carry(PieceArrival pieceArrival, Board board) => pieceArrival.To == BoardPiece?.Cell ? NewPosition : null;

    /// <summary>Hides the outside if the player starts in a house.</summary>
    protected override void OnStarted()
    {
        if (GameObject.FindAbove<Board>()?.PlayBoard is { Interior: true } house && players?.Player?.GameObject.FindAbove<Board>() == house)
            BoardToEnter.PlayBoard.Show(false, includeSubBoards: true, house);
    }

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (fade.IsBusy) return;
        var to = UseSelfBoard ? BoardToEnter.PlayBoard : BoardToEnter;
        var from = board.PlayBoard;
        var landing = NewPosition ?? piece.Cell;
        fade.IsBusy = true;
        audio.PlayAtCamera(Transition.Audio);
        // Run the transition on the fade: it must outlive the turn in which the piece stepped here.
        if (from != to) from.Controller?.StopRoutines();
        _ = fade.Run(() => RunTransition(from, to, landing));
        // On the same board, the turn continues from the new cell, so wait for the arrival.
        await Until(() => from != to || !fade.IsBusy);
    }

    private async Task RunTransition(Board from, Board to, Cell landing)
    {
        var view = cameras?.BeginCut();
        try
        {
            await fade.HideScreen(Night, Transition.FadeInDuration);
            to.Composite = Transition.ToComposite;
            from.Composite = Transition.FromComposite;
            if (from == to) Place(from.Controller?.Switcher.CurrentPiece, landing);
            else await Enter(from, to, landing);
            // Wait until the cameras have found the new position of the piece.
            await Frame();
            await Frame();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"{this} failed to move the player's piece from {from} to {to}, play continues where it started");
            from.Controller?.LaunchSession();
        }
        finally
        {
            view?.End();
            fade.IsBusy = false;
        }
        if (Transition.FadeDuration > 0) await Seconds(Transition.FadeDuration);
        await fade.ShowScreen(Transition.FadeOutDuration);
    }

    private async Task Enter(Board from, Board to, Cell landing)
    {
        var (leaving, arriving) = (from.Controller, to.Controller);
        var piece = leaving?.Switcher.CurrentPiece;
        if (leaving is not null) await leaving.SetDown();
        if (piece is not null)
        {
            if (Transition.KeepCurrentPlayer) TransferPiece(piece, from, leaving!.Switcher, arriving?.Switcher);
            else piece.GameObject.Scale = default;
        }
        if (!Transition.KeepCurrentPlayer && arriving is { Switcher: { CurrentPiece: null } switcher })
            switcher.SetCurrentPiece(
                to.GetPieces(includeSubBoards: true).Find(one => one.GameObject.Find<BoardPiecePlayer>() is not null), configure: true);
        await EndOfFrame();
        if (Transition.ActiveLayerTo) to.Show(true, includeSubBoards: true);
        if (!Transition.KeepLayerFromActive) from.Show(false, includeSubBoards: true, to);
        if (piece is not null && Transition.KeepCurrentPlayer)
        {
            to.AddPiece(piece);
            Place(piece, landing);
        }
        arriving?.LaunchSession();
    }

    /// <summary>Moves the piece to the other board's switcher. It keeps its type: a rook arrives as a rook.</summary>
    private static void TransferPiece(BoardPiece piece, Board from, BoardPieceSwitcher leaving, BoardPieceSwitcher? arriving)
    {
        from.RemovePiece(piece);
        var kind = leaving.CurrentConfig;
        arriving?.SetCurrentPiece(piece, configure: true);
        if (kind is not null) arriving?.SwitchPiece(kind);
        leaving.SetCurrentPiece(null, configure: true);
    }

    private static void Place(BoardPiece? piece, Cell cell)
    {
        if (piece is null || piece.Cell == cell && Cell.At(piece.GameObject.WorldPosition) == cell) return;
        piece.Cell = cell;
        piece.UpdatePositionFromCell();
    }
}
