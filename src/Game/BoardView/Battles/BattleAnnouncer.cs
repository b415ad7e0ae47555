using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows check, checkmate and stalemate: in the faces of those concerned, with a sound, and in a speech bubble.</summary>
public sealed class BattleAnnouncer : Component
{
    /// <summary>How long the bubble can be read, and how soon play goes on after a check.</summary>
    private const double ReadingTime = 2;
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

    /// <summary>The picture in the bubble when the child's own king is meant.</summary>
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

    /// <summary>Shows how a king stands. After a check play goes on while the bubble still hangs there.</summary>
    /// <param name="state">The king and who attacks it.</param>
    /// <param name="settings">With the sounds.</param>
    /// <param name="isOwn">Whether it is the child's king.</param>
    /// <param name="byEnemy">Whether the other side has just moved.</param>
    public async Task ShowKing(ChessPieceBattleState state, BattlePresentationSettings settings, bool isOwn, bool byEnemy)
    {
        ShowFace(state);
        if (state.Hunters.Count == 0) return;
        var isMate = state.State == KingState.CheckMate;
        var (king, hunter) = (state.Piece.Source!, state.Hunters[0].Source!);
        hunter.Mood = Mood.Angry;
        audio?.PlayAtCamera(isMate
            ? byEnemy ? settings.CheckMateEnemyAudio : settings.CheckMateAudio
            : byEnemy ? settings.CheckEnemyAudio : settings.CheckAudio);
        var said = Say(isMate ? BubbleState.CheckMate : BubbleState.Check, hunter, isOwn, SideAwayFrom(king, hunter));
        if (isMate) await said.Completed();
        else await Seconds(ReactionTime);
        if (hunter.IsAlive) hunter.Mood = Mood.Calm;
    }

    /// <summary>Lets a king look as it feels.</summary>
    public static void ShowFace(ChessPieceBattleState state) => state.Piece.Source!.Mood = state.State switch
    {
        KingState.Check => Mood.Check,
        KingState.CheckMate => Mood.CheckMate,
        _ => Mood.Calm,
    };

    /// <summary>The child can't move, though its king is safe.</summary>
    public async Task ShowStaleMate(BoardPiece piece) => await Say(BubbleState.StaleMate, piece, isOwn: true).Completed();

    public void HideBubble()
    {
        speech?.Stop();
        speech = null;
        if (bubble.IfAlive() is { } said) _ = said.Run(said.Leave);
        bubble = null;
    }

    /// <summary>
    /// On which side the words leave the face of the king free. Where he stands right behind the attacker, there is more room towards the middle of
    /// the window.
    /// </summary>
    private int SideAwayFrom(BoardPiece king, BoardPiece hunter)
    {
        var way = hunter.Cell.X - king.Cell.X;
        return way != 0 ? Math.Sign(way) : hunter.GameObject.WorldPosition.X > Game.Display.Camera?.GameObject.WorldPosition.X ? -1 : 1;
    }

    private Routine Say(BubbleState state, BoardPiece piece, bool isOwn, int side = 0)
    {
        HideBubble();
        bubbleState = state;
        if (BubbleTemplate is not null)
        {
            var gameObject = BubbleTemplate();
            // Beside the head, which is lower on a pawn. A checkmate stands out.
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
