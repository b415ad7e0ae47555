using Pawnhollow.Core;
using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>The rules that a map can choose for its boards: "World", "Battle", "Hunt", "Match" or "Final battle".</summary>
public static class BoardRules
{
    /// <summary>Class of the map rectangles in which the player's piece gets no markers for free cells.</summary>
    private const string NoHints = "No hints";

    private static readonly BattlePresentationSettings Presentation = new()
    {
        HighlightPlayer = BoardMarkers.Fighter,
        HighlightOthers = BoardMarkers.Rival,
        BattleMusic = Music("battle"),
        HuntMusic = Music("hunt"),
        ChoosePieceAudio = Sound("choose"),
        MoveAudio = Sound("move"),
        CheckAudio = Sound("check"),
        CheckEnemyAudio = Sound("danger"),
        CheckMateAudio = Sound("checkmate"),
        CheckMateEnemyAudio = Sound("checkmate-own"),
        BattleWonAudio = Sound("won"),
        BattleLostAudio = Sound("lost"),
        Confetti = Effects.Fountain,
    };

    public static void AddTo(Catalogue content)
    {
        // The rules of the world read the rectangle from the map, so its object is empty.
        content.Add<ObjectTemplate>(NoHints, _ => new GameObject(NoHints));
        content.Add<RulesTemplate>("World", World);
        content.Add<RulesTemplate>("Battle", plan => Battle(plan, BattleMode.Battle));
        content.Add<RulesTemplate>("Hunt", plan => Battle(plan, BattleMode.Hunt));
        content.Add<RulesTemplate>("Match", plan => Battle(plan, BattleMode.Match));
        content.Add<RulesTemplate>("Final battle", plan => Battle(plan, BattleMode.Battle, isFinal: true));
    }

    /// <summary>Creates the texts of a <see cref="BattleAnnouncer"/> on the same object.</summary>
    internal static Localizer MakeAnnouncerTexts() => new()
    {
        { "BubbleCheckSentence", "Battle.Check" },
        { "BubbleCheckMateSentence", "Battle.CheckMate" },
        { "BubbleStaleMateSentence", "Battle.StaleMate" },
    };

    private static GameObject World(BoardDefinition plan) => new("World rules", new LeaderModeRules(), new WorldPresenter
    {
        HighlightPlayer = BoardMarkers.Leader,
        HighlightOthers = BoardMarkers.Enemy,
        NoHintsAreas = [.. plan.SelfAndSubBoards.SelectMany(board => board.Objects).Where(thing => thing.Template == NoHints)
            .Select(thing => Area.Cells(thing.Cells.ToHashSet()))],
        PlayerEatenAudio = Sound("caught"),
        PlayerRepop = Sound("reappear"),
        PlayerComeBack = Sound("walk-back"),
    }, new ThreatHints { PlayerTeam = ChessPieces.PlayerTeam })
    {
        new GameObject("Markers", new BoardHighlight()),
    };

    /// <summary>Creates the rules of a battle board. The victory is saved under the names of the map and the board.</summary>
    private static GameObject Battle(BoardDefinition plan, BattleMode mode, bool isFinal = false)
    {
        var ruler = new BattleRuler
        {
            Settings = new BattleSettings
            {
                BattleMovePawnUp = ChessRules.PawnUp,
                BattleMovePawnDown = ChessRules.PawnDown,
                ItemEnemies = "coin",
                Gift = "heart",
            },
            BattleType = mode,
            IsFinalBattle = isFinal,
        };
        var exit = new Canvas("Battle exit")
        {
            new Button(icon: "leave").RequireSecondTap(ruler.Leave).At(Anchor.TopLeft, 28, 28).With(new HudObstacle()),
        }.GameObject;
        return new GameObject("Battle rules",
        [
            ruler,
            new BattleOpponent(),
            new BattlePresenter { Settings = Presentation, PlayerUI = exit },
            new BattleCamera(),
            new RabbitRescue { AudioEventHug = Sound("hug"), RabbitHugExplosion = Hearts },
            new BattleAnnouncer(),
            MakeAnnouncerTexts(),
            new BattleSelection { SelectedTile = BoardMarkers.Selected, CheckTile = BoardMarkers.CaptureMarker },
            new BattlePieceSelector { Tile = BoardMarkers.Selectable },
            new BoardPiecePopper { AudioPop = Sound("pop") },
            new ThreatHints { PlayerTeam = ChessPieces.BlackTeam, AllPiecesCapture = mode != BattleMode.Hunt },
            new LeanOut(),
            new BattleMusic(),
            new AudioPlayer { Volume = 0 },
            new Saver($"{plan.Map}/{plan.Name}"),
        ])
        {
            new GameObject("Markers", new BoardHighlight()),
            exit,
        };
    }

    private static GameObject Hearts() => new("Hearts", new Particles("effects/heart")
    {
        Order = Effects.BehindPieces,
        Rate = 12,
        Duration = 2.5f,
        Area = new(1.7f, 0.4f),
        Speed = (0.5f, 1.2f),
        Direction = (60, 120),
        Life = (0.9f, 1.5f),
        Size = (0.5f, 1.1f),
    });

    private static AudioEvent Sound(string name) => new($"effects/{name}");

    /// <summary>Creates music that is as loud as that of a chapter, so that the sounds of moves stay audible.</summary>
    private static AudioEvent Music(string name) => new($"music/{name}") { Volume = 0.5f };
}
