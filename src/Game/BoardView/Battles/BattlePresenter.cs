namespace Pawnhollow;

/// <summary>
/// Shows the events of a battle: banner, arrival of the pieces, selection, check and result. The battle rules wait for each returned task.
/// </summary>
public sealed class BattlePresenter : Component
{
    /// <summary>Maximum number of pieces marked while the opponent thinks, so that a large army takes no longer than a small one.</summary>
    private const int MaxThoughts = 8;

    /// <summary>Volume factor of the marks while the opponent thinks, quieter than a selection by the player.</summary>
    private const float VolumeOfThoughts = 0.3f;

    [Inject] private readonly AudioSystem audio = null!;
    [Inject] private readonly BattleViewSystem banner = null!;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? bar = null;
    [Self] private readonly BattleRuler battle = null!;
    [Self] private readonly BattleAnnouncer announcer = null!;
    [Self] private readonly BattleSelection selection = null!;
    [Self] private readonly BoardPiecePopper popper = null!;
    [Self] private readonly BattleMusic music = null!;
    [Self] private readonly BattleCamera camera = null!;
    [Self] private readonly RabbitRescue rescue = null!;

    public BattlePresentationSettings Settings { get; init; } = new();

    /// <summary>Controls that are shown only during play, such as the exit button.</summary>
    public required GameObject PlayerUI { get; init; }

    /// <summary>Whether the battle is in progress: all of the player's pieces have arrived and it has not ended.</summary>
    public bool IsOpen
    {
        get;
        private set
        {
            field = value;
            PlayerUI.Active = value;
        }
    }

    protected override void OnCreated()
    {
        IsOpen = false;
        battle.Published += Show;
    }

    private Task Show(PlayEvent moment)
    {
        switch (moment)
        {
            case PlayEvent.BoardApproached: return banner.DisplayBattle(true);
            case PlayEvent.BoardApproachCancelled: return banner.DisplayBattle(false);
            case PlayEvent.BattleStarted: return Begin();
            case PlayEvent.PlayerTurnStarted: selection.ShowSelectablePieces(battle.FindMovers()); break;
            case PlayEvent.OpponentThinking(var pieces): return ShowThinking(pieces);
            case PlayEvent.PieceSelected(var piece): return ShowSelection(piece);
            case PlayEvent.MoveStarted(var piece, _): ShowMoveStart(piece); break;
            case PlayEvent.KingStateChanged(var king, var byEnemy): return ShowKing(king, byEnemy);
            case PlayEvent.KingStateRestored(var king): RestoreKingState(king); break;
            case PlayEvent.Stalemate(var piece): return announcer.ShowStaleMate(piece);
            case PlayEvent.BattleWon: return ShowWin();
            case PlayEvent.BattleLost: ShowLoss(); break;
            case PlayEvent.SessionEnded: End(); break;
        }
        return Task.CompletedTask;
    }

    private async Task Begin()
    {
        selection.Begin(battle.BattleBoard, Settings.ChoosePieceAudio);
        camera.Show(true);
        await Seconds(Settings.PauseBeforeBanner);
        await banner.DisplayBattleFlag(battle.BattleType);
        music.Begin(battle.BattleType == BattleMode.Hunt ? Settings.HuntMusic : Settings.BattleMusic);
        await popper.PopPieces(battle.GetSide(player: true), battle.World.Controller?.Switcher.CurrentPiece);
        if (bar is not null) _ = bar.Run(() => bar.ShowActivePieces(false));
        IsOpen = true;
        await Seconds(Settings.PauseBeforeFirstMove);
    }

    /// <summary>Marks random pieces one after the other, never the same twice in a row.</summary>
    private async Task ShowThinking(IReadOnlyList<BoardPiece> pieces)
    {
        BoardPiece? last = null;
        var times = pieces.Count > 1 ? Math.Min(2 * pieces.Count, MaxThoughts) : pieces.Count;
        for (var i = 0; i < times; i++)
        {
            last = Game.Random.Pick([.. pieces.Where(piece => piece != last || pieces.Count == 1)]);
            selection.Mark(last, VolumeOfThoughts);
            await Seconds(Settings.TimeSelectPiece);
        }
        selection.Mark(null);
    }

    /// <summary>
    /// Marks the selected piece and its moves. Pauses before a move of the opponent, so that the player can see it coming.
    /// </summary>
    private async Task ShowSelection(BoardPiece? piece)
    {
        selection.Clear();
        if (piece is null) return;
        var isOwn = piece.Team == battle.Settings.PlayerTeam;
        selection.ShowMoves(piece, isOwn ? Settings.HighlightPlayer : Settings.HighlightOthers);
        selection.Mark(piece);
        if (!isOwn) await Seconds(Settings.TimeShowMove);
    }

    private void ShowMoveStart(BoardPiece piece)
    {
        selection.Clear();
        selection.ShowCheck(null);
        audio.PlayAtCamera(piece.Team == battle.Settings.PlayerTeam ? Settings.MoveAudio : Settings.MoveEnemyAudio);
    }

    private Task ShowKing(ChessPieceBattleState? king, bool byEnemy)
    {
        selection.ShowCheck(FindInCheck(king));
        // Hide the bubble, which could cover reachable cells.
        if (FindInCheck(king) is null) announcer.HideBubble();
        return king is null ? Task.CompletedTask : announcer.ShowKing(king, Settings, king.Piece.Team == battle.Settings.PlayerTeam, byEnemy);
    }

    /// <summary>Restores the marks of a check that was announced before, without sound and bubble.</summary>
    private void RestoreKingState(ChessPieceBattleState king)
    {
        selection.ShowCheck(FindInCheck(king));
        announcer.HideBubble();
        BattleAnnouncer.SetKingMood(king);
    }

    private static BoardPiece? FindInCheck(ChessPieceBattleState? king) => king is { State: not KingState.Safe } ? king.Piece.Source : null;

    private void ShowLoss()
    {
        Close();
        audio.PlayAtCamera(Settings.BattleLostAudio);
    }

    /// <summary>Removes all controls, markers and announcements. Only the pieces stay.</summary>
    private void Close()
    {
        IsOpen = false;
        banner.HideBattleFlag();
        popper.StopRoutines();
        announcer.HideBubble();
        selection.Clear();
        selection.ShowCheck(null);
    }

    private async Task ShowWin()
    {
        Close();
        if (battle.BattleType == BattleMode.Hunt)
        {
            await rescue.EndHuntBattle(battle, camera);
            return;
        }
        audio.PlayAtCamera(Settings.BattleWonAudio);
        foreach (var piece in battle.GetSide(player: true)) piece.Mood = Mood.Happy;
        if (Settings.Confetti?.Invoke() is { } confetti)
        {
            confetti.Position = battle.LastPlayerPosition;
            GameObject.Scene.Add(confetti);
        }
        await Seconds(Settings.PauseAfterVictory);
    }

    private void End()
    {
        camera.Show(false);
        if (bar is not null) _ = bar.Run(() => bar.ShowActivePieces(true));
        _ = banner.Run(() => banner.DisplayBattle(false));
        music.End();
    }
}
