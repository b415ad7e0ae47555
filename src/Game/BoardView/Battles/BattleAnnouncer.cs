using System.Numerics;

namespace Pawnhollow;

/// <summary>Announces check, checkmate and stalemate with the pieces' moods, a sound and a speech bubble.</summary>
public sealed class BattleAnnouncer : Component
{
    /// <summary>Seconds for which the bubble is shown.</summary>
    private const double ReadingTime = 2;

    /// <summary>Seconds until play continues after a check.</summary>
    private const double ReactionTime = 0.6;

    [Inject(Optional = true)] private AudioSystem? audio = null;

    private ChessPieceBubble? bubble;
    private Routine? speech;
    private BubbleState bubbleState;

    private enum BubbleState
    {
        None,
        Check,
        CheckMate,
        StaleMate,
    }

    public Func<GameObject>? BubbleTemplate { get; init; }

    /// <summary>Icon in the bubble if the player's own king is in check, or if the player has no legal move.</summary>
    public string? OwnIcon { get; init; }

    public string BubbleCheckSentence
    {
        get;
        set
        {
            field = value;
            RefreshTitle();
        }
    } = "";

    public string BubbleCheckMateSentence
    {
        get;
        set
        {
            field = value;
            RefreshTitle();
        }
    } = "";

    public string BubbleStaleMateSentence
    {
        get;
        set
        {
            field = value;
            RefreshTitle();
        }
    } = "";

    /// <summary>Announces the state of a king. After a check, play continues while the bubble is still shown.</summary>
    /// <param name="state">The king and its attackers.</param>
    /// <param name="settings">Sounds of the battle.</param>
    /// <param name="isOwn">Whether the king belongs to the player.</param>
    /// <param name="byEnemy">Whether the opponent made the last move.</param>
    public async Task ShowKing(ChessPieceBattleState state, BattlePresentationSettings settings, bool isOwn, bool byEnemy)
    {
        SetKingMood(state);
        if (state.Hunters.Count == 0) return;
        var isMate = state.State == KingState.CheckMate;
        var (king, hunter) = (state.Piece.Source!, state.Hunters[0].Source!);
        hunter.Mood = Mood.Angry;
        audio?.PlayAtCamera(isMate
            ? byEnemy ? settings.CheckMateEnemyAudio : settings.CheckMateAudio
            : byEnemy ? settings.CheckEnemyAudio : settings.CheckAudio);
        var said = ShowBubble(isMate ? BubbleState.CheckMate : BubbleState.Check, hunter, isOwn, SideAwayFrom(king, hunter));
        if (isMate) await said.Completed();
        else await Seconds(ReactionTime);
        if (hunter.IsAlive) hunter.Mood = Mood.Calm;
    }

    /// <summary>Sets the king's mood to match its state.</summary>
    public static void SetKingMood(ChessPieceBattleState state) => state.Piece.Source!.Mood = state.State switch
    {
        KingState.Check => Mood.Check,
        KingState.CheckMate => Mood.CheckMate,
        _ => Mood.Calm,
    };

    /// <summary>Announces that the player has no legal move, though the king is not in check.</summary>
    public async Task ShowStaleMate(BoardPiece piece) => await ShowBubble(BubbleState.StaleMate, piece, isOwn: true).Completed();

    public void HideBubble()
    {
        speech?.Stop();
        speech = null;
        if (bubble.IfAlive() is { } said) _ = said.Run(said.Leave);
        bubble = null;
    }

    /// <summary>
    /// Returns the side on which the bubble does not cover the king's face: 1 right, -1 left. If both pieces are in one column, that is the
    /// side towards the middle of the window.
    /// </summary>
    private int SideAwayFrom(BoardPiece king, BoardPiece hunter)
    {
        var offset = hunter.Cell.X - king.Cell.X;
        return offset != 0 ? Math.Sign(offset) : hunter.GameObject.WorldPosition.X > Game.Display.Camera?.GameObject.WorldPosition.X ? -1 : 1;
    }

    private Routine ShowBubble(BubbleState state, BoardPiece piece, bool isOwn, int side = 0)
    {
        HideBubble();
        bubbleState = state;
        if (BubbleTemplate is not null)
        {
            var gameObject = BubbleTemplate();
            // Place the bubble beside the head, which is lower on a pawn. A checkmate is always shown higher.
            var height = piece.PieceName == "p" && state != BubbleState.CheckMate ? 0.55f : 0.75f;
            gameObject.Position = piece.GameObject.WorldPosition + new Vector2(side == 0 ? 0.3f : 0.42f * side, height);
            bubble = gameObject.Get<ChessPieceBubble>();
            bubble.Side = side;
            if (isOwn && OwnIcon is not null) bubble.Icon = OwnIcon;
            GameObject.Scene.Add(gameObject);
            RefreshTitle();
        }
        return speech = Run(async () =>
        {
            await Seconds(ReadingTime);
            if (bubble.IfAlive() is { } said) await said.Leave();
        });
    }

    private void RefreshTitle()
    {
        if (bubble.IfAlive() is not { } shown) return;
        shown.Title = bubbleState switch
        {
            BubbleState.Check => BubbleCheckSentence,
            BubbleState.CheckMate => BubbleCheckMateSentence,
            BubbleState.StaleMate => BubbleStaleMateSentence,
            _ => shown.Title,
        };
    }
}
