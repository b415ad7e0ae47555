using Pawnhollow.ChessEngine;
using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Controls the course of a match: setup screen, play, end screen, and what the player chooses then.</summary>
internal sealed class StartGameController : Component
{
    private const double GrowingTime = 0.5;

    private readonly List<GameObject> players = [];
    private Routine? growing;
    private Routine? zooming;
    private Routine? celebration;
    private bool isMenuOpen;

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly ArenaBoard board = null!;
    [Inject] private readonly MatchCamera camera = null!;
    [Inject] private readonly CheckHighlightController check = null!;
    [Inject] private readonly FinalPositionView finalPosition = null!;
    [Inject] private readonly HumanVsHumanPlayStyle playStyle = null!;
    [Inject] private readonly Framework.Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    /// <summary>The setup screen. During a match, <see cref="Play"/> is visible instead.</summary>
    public required MatchSetupScreen SetupScreen { get; init; }

    public required Group Play { get; init; }

    /// <summary>The arena around the board.</summary>
    public required ArenaView Arena { get; init; }

    /// <summary>The position from which each match begins, in FEN.</summary>
    public string StartState { get; set; } = FenUtility.StartPosition;

    /// <summary>Starts the match that the player has set up, unless one is running.</summary>
    public void StartGame()
    {
        if (controller.Board is not null) return;
        var mode = settings.MatchType switch
        {
            MatchType.HumanVsHuman => "Two Players",
            MatchType.HumanVsAI => "One Player",
            var type => $"Unknown mode: {type}",
        };
        analytics.LogEvent("Select Battle Mode", new Dictionary<string, object> { ["Battle_mode"] = mode });
        analytics.LogEvent("Start Battle");
        Launch();
    }

    /// <summary>Starts a match with the current players, in place of a running one.</summary>
    public void Launch()
    {
        controller.StopMatch();
        if (!Play.GameObject.Active)
        {
            _ = SetupScreen.Run(SetupScreen.Leave);
            Play.GameObject.Active = true;
            _ = Play.Faded(0).FadeTo(1, GrowingTime);
            MoveBoard(isPlaying: true, GrowingTime);
        }
        foreach (var banner in Play.GameObject.AllBelow<TeamBannerView>()) banner.Appear();
        foreach (var old in players) old.Destroy();
        players.Clear();
        var (white, black) = (AddPlayer(isWhite: true), AddPlayer(isWhite: false));
        view.WhiteSkin = settings.White.SkinFor(isWhite: true);
        view.BlackSkin = settings.Black.SkinFor(isWhite: false);
        // Against a rival, a player with the black pieces sees the board from that side.
        view.SetOrientation(isTurned: settings.MatchType == MatchType.HumanVsAI && !settings.IsHumanWhite, areUpsideDown: false);
        controller.StartGame(white, black, StartState);
    }

    /// <summary>Goes home from the setup screen, or opens the menu of a match.</summary>
    public void Escape()
    {
        if (SetupScreen.GameObject.IsActiveInTree && SetupScreen.Touchable) GoHome();
        else OpenMenu();
    }

    public void OpenMenu()
    {
        if (isMenuOpen || !Play.GameObject.IsActiveInTree) return;
        _ = Run(async () =>
        {
            isMenuOpen = true;
            try
            {
                await AskPlayer(new MatchMenu(controller, settings.MatchType == MatchType.HumanVsHuman ? playStyle : null));
            }
            finally
            {
                isMenuOpen = false;
            }
        });
    }

    /// <summary>Leaves the match and goes home. This cancels a running match, but not a finished one.</summary>
    public void GoHome()
    {
        if (controller.Result is null) controller.StopMatch();
        else celebration?.Stop();
        _ = scenes.LoadScene(layer.HomeScene);
    }

    protected override void OnCreated()
    {
        controller.MatchStarted += async position =>
        {
            if (growing is not null) await growing.Completed();
            // On a slow computer the arena may still be loading, and its transition would cover the match.
            if (Arena.IsChanging) await Until(() => !Arena.IsChanging);
            view.ShowPosition(position);
            await view.ShowPieces();
        };
        controller.MoveMade += view.ShowMove;
        controller.MatchCanceled += _ =>
        {
            celebration?.Stop();
            view.ClearBoard();
        };
        controller.MatchFailed += OpenMenu;
        controller.MatchEnded += winner =>
        {
            // The match does not wait for the celebration, which goes on until the match is cancelled.
            celebration = Run(() => Celebrate(winner));
            return Task.CompletedTask;
        };
        Play.GameObject.Active = false;
        Game.Display.Resized += Arrange;
    }

    protected override void OnStarted()
    {
        Arrange();
        // Load all pieces while the player chooses, so that they can hop onto the board at once.
        _ = Game.PuppetRigs.Load(ChessPieces.Kinds.Values.SelectMany(kind => new[] { $"pieces/{kind}", $"pieces/{kind}@night" }));
    }

    protected override void OnDestroyed() => Game.Display.Resized -= Arrange;

    /// <summary>Returns to the setup screen and cancels a running match.</summary>
    private void Choose()
    {
        controller.StopMatch();
        settings.Substitute = null;
        Play.GameObject.Active = false;
        SetupScreen.Open();
        MoveBoard(isPlaying: false, GrowingTime);
    }

    private PlayerController AddPlayer(bool isWhite)
    {
        var player = settings.Side(isWhite).Challenger?.PlayerController() ?? new HumanPlayerController();
        var playerObject = new GameObject(isWhite ? "White player" : "Black player", player);
        players.Add(playerObject);
        view.GameObject.Add(playerObject);
        return player;
    }

    private async Task Celebrate(Winner winner)
    {
        view.ShowKingsAtEnd(winner);
        check.ShowEnd(controller.Board!, controller.Ending);
        await finalPosition.Wait(isExplained: controller.Ending is GameResult.Checkmate or GameResult.Stalemate);
        check.Clear();
        await view.HidePieces();
        view.ClearBoard();
        await AskPlayer(new EndGameView(settings, winner, controller.Ending));
    }

    /// <summary>Shows a sheet and does what the player chooses there.</summary>
    private async Task AskPlayer(Sheet<MatchMenuChoice> sheet)
    {
        switch (await screens.Ask(sheet))
        {
            case MatchMenuChoice.Again:
            // The primary button always leads to play, even if the match could not go on.
            case MatchMenuChoice.Resume when !controller.IsPlaying && controller.Result is null:
                Launch();
                break;
            case MatchMenuChoice.Choose:
                Choose();
                break;
            case MatchMenuChoice.Home:
                GoHome();
                break;
        }
    }

    private void Arrange() => MoveBoard(Play.GameObject.Active, 0);

    private void MoveBoard(bool isPlaying, double seconds)
    {
        var arenaPosition = isPlaying ? new ArenaPosition(0, 0) : MatchSetupScreen.GetBoardPosition(Play.Canvas!.Shape);
        growing?.Stop();
        zooming?.Stop();
        growing = board.Run(() => board.Glide(ArenaBoard.Middle + new System.Numerics.Vector2(arenaPosition.X, -arenaPosition.Y), arenaPosition.Size, seconds));
        zooming = camera.Run(() => camera.Zoom(isPlaying, seconds));
    }
}
