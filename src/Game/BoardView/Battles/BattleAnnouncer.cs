using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Announces check, checkmate and stalemate with the pieces' moods, a sound and a speech bubble.</summary>
public sealed class BattleAnnouncer : Component, ILocalizerCallbackReceiver
{
    /// <summary>Seconds for which the bubble is shown.</summary>
    private const double ReadingTime = 2;

    /// <summary>Seconds until play continues after a check.</summary>
    private const double ReactionTime = 0.6;

    [Inject] private readonly AudioSystem audio = null!;
    [Inject(Optional = true)] private readonly HudObstacles? controls = null;

    private ChessPieceBubble? bubble;
    private Func<string> sentence = () => "";
    private Routine? speech;

    /// <summary>Creates the speech bubble, without its text and icon.</summary>
    public Func<ChessPieceBubble> BubbleTemplate { get; init; } = () => new ChessPieceBubble();

    /// <summary>The part of the world in which the bubble must stay. Null for the whole window.</summary>
    public SKRect? Area { get; init; }

    public string BubbleCheckSentence { get; set; } = "";

    public string BubbleCheckMateSentence { get; set; } = "";

    public string BubbleStaleMateSentence { get; set; } = "";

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
        audio.PlayAtCamera(isMate
            ? byEnemy ? settings.CheckMateEnemyAudio : settings.CheckMateAudio
            : byEnemy ? settings.CheckEnemyAudio : settings.CheckAudio);
        var said = ShowCheck(king, hunter, isMate, isOwn);
        if (isMate) await said.Completed();
        else await Seconds(ReactionTime);
        if (hunter.IsAlive) hunter.Mood = Mood.Calm;
    }

    /// <summary>Shows a bubble at the piece that gives check or checkmate. The returned routine ends with the bubble.</summary>
    /// <param name="king">The king in check.</param>
    /// <param name="hunter">The piece that gives check.</param>
    /// <param name="isMate">Whether it is checkmate.</param>
    /// <param name="isOwn">Whether to show the player's crown instead of the opponent's.</param>
    public Routine ShowCheck(BoardPiece king, BoardPiece hunter, bool isMate, bool isOwn) =>
        ShowBubble(() => isMate ? BubbleCheckMateSentence : BubbleCheckSentence, hunter, king, isOwn);

    /// <summary>Sets the king's mood to match its state.</summary>
    public static void SetKingMood(ChessPieceBattleState state) => state.Piece.Source!.Mood = state.State switch
    {
        KingState.Check => Mood.Check,
        KingState.CheckMate => Mood.CheckMate,
        _ => Mood.Calm,
    };

    /// <summary>Announces that a side has no legal move, though its king is not in check.</summary>
    /// <param name="piece">A piece of that side.</param>
    /// <param name="isOwn">Whether to show the player's crown instead of the opponent's.</param>
    public async Task ShowStaleMate(BoardPiece piece, bool isOwn = true) =>
        await ShowBubble(() => BubbleStaleMateSentence, piece, piece, isOwn).Completed();

    public void HideBubble()
    {
        speech?.Stop();
        speech = null;
        if (bubble.IfAlive() is { } said) _ = said.Run(said.Leave);
        bubble = null;
    }

    /// <summary>Updates a bubble that is still shown.</summary>
    public void OnAfterLocalize(Glocale locale, Localizer localizer)
    {
        if (bubble.IfAlive() is { } shown) shown.Title = sentence();
    }

    private Routine ShowBubble(Func<string> text, BoardPiece piece, BoardPiece king, bool isOwn)
    {
        HideBubble();
        sentence = text;
        bubble = BubbleTemplate();
        bubble.Title = text();
        bubble.Icon = "interface/kit#place-crown" + (isOwn ? "" : "@night");
        GameObject.Scene.Add(new GameObject("Bubble", bubble));
        var view = Game.Display.Camera?.View ?? SKRect.Empty;
        bubble.PointAt(piece, king, Area is { } area ? SKRect.Intersect(view, area) : view, [.. controls?.GetBounds(view) ?? []]);
        return speech = Run(async () =>
        {
            await Seconds(ReadingTime);
            if (bubble.IfAlive() is { } said) await said.Leave();
        });
    }
}
