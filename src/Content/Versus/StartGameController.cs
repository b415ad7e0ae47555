using Pawnhollow.ChessEngine;
using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Leads from the choice into a match, through its end, and wherever the child wants to go then.</summary>
internal sealed class StartGameController : Component
{
    private const double GrowingTime = 0.5;

    /// <summary>How long one sees the last position before everybody leaves the board.</summary>
    private const double LastLook = 1.6;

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
    [Inject] private readonly HumanVsHumanPlayStyle playStyle = null!;
    [Inject] private readonly Framework.Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    /// <summary>What one sees while a match is chosen, and while it is played.</summary>
    public required MatchSetupScreen Choice { get; init; }

    public required Group Play { get; init; }

    /// <summary>The arena round the board.</summary>
    public required ArenaView Around { get; init; }

    /// <summary>The position from which each match begins.</summary>
    public string StartState { get; set; } = FenUtility.StartPosition;

    /// <summary>Begins the match that the child has chosen.</summary>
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

    /// <summary>Begins the same match again.</summary>
    public void ReMatch() => Launch();

    /// <summary>Goes back to the choice. A match that runs is given up.</summary>
    public void Choose()
    {
        controller.StopMatch();
        settings.Substitute = null;
        Play.GameObject.Active = false;
        Choice.Open();
        Settle(isPlaying: false, GrowingTime);
    }

    /// <summary>Leads a child who wants out home from the choice, and to the menu from a match.</summary>
    public void Escape()
    {
        if (Choice.GameObject.IsActiveInTree && Choice.Touchable) GoHome();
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
                await Follow(new MatchMenu(controller, settings.MatchType == MatchType.HumanVsHuman ? playStyle : null));
            }
            finally
            {
                isMenuOpen = false;
            }
        });
    }

    /// <summary>Leaves the match behind for good. One that was played to its end is not given up by that.</summary>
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
            // A slow computer may still be reading it, and its veil would come over the match.
            if (Around.IsChanging) await Until(() => !Around.IsChanging);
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
            // The match itself is over. What comes now goes on without it, until it is put away.
            celebration = Run(() => Celebrate(winner));
            return Task.CompletedTask;
        };
        Play.GameObject.Active = false;
        Game.Display.Resized += Arrange;
    }

    protected override void OnStarted()
    {
        Arrange();
        // While the child chooses, all pieces are read, so that they can hop onto the board at once.
        _ = Game.PuppetRigs.Load(ChessPieces.Kinds.Values.SelectMany(kind => new[] { $"pieces/{kind}", $"pieces/{kind}@night" }));
    }

    protected override void OnDestroyed() => Game.Display.Resized -= Arrange;

    private void Launch()
    {
        controller.StopMatch();
        if (!Play.GameObject.Active)
        {
            _ = Choice.Run(Choice.Leave);
            Play.GameObject.Active = true;
            _ = Play.Faded(0).FadeTo(1, GrowingTime);
            Settle(isPlaying: true, GrowingTime);
        }
        foreach (var banner in Play.GameObject.AllBelow<TeamBannerView>()) banner.Appear();
        foreach (var old in players) old.Destroy();
        players.Clear();
        var (white, black) = (Seat(isWhite: true), Seat(isWhite: false));
        view.WhiteSkin = settings.White.SkinFor(isWhite: true);
        view.BlackSkin = settings.Black.SkinFor(isWhite: false);
        // A child that plays black against a rival sees the board from its own side.
        view.Face(isTurned: settings.MatchType == MatchType.HumanVsAI && !settings.IsHumanWhite, areUpsideDown: false);
        controller.StartGame(white, black, StartState);
    }

    private PlayerController Seat(bool isWhite)
    {
        var player = settings.Side(isWhite).Challenger?.PlayerController() ?? new HumanPlayerController();
        var seat = new GameObject(isWhite ? "White player" : "Black player", player);
        players.Add(seat);
        view.GameObject.Add(seat);
        return player;
    }

    private async Task Celebrate(Winner winner)
    {
        view.ShowKingsAtEnd(winner);
        await Seconds(LastLook);
        await view.HidePieces();
        view.ClearBoard();
        await Follow(new EndGameView(settings, winner));
    }

    /// <summary>Shows a sheet and does what the child wants then.</summary>
    private async Task Follow(Sheet<MatchMenuChoice> sheet)
    {
        switch (await screens.Ask(sheet))
        {
            case MatchMenuChoice.Again:
            // The flower always leads to play, also where a match could not go on.
            case MatchMenuChoice.GoOn when !controller.IsPlaying && controller.Result is null:
                ReMatch();
                break;
            case MatchMenuChoice.Choose:
                Choose();
                break;
            case MatchMenuChoice.Home:
                GoHome();
                break;
        }
    }

    private void Arrange() => Settle(Play.GameObject.Active, 0);

    private void Settle(bool isPlaying, double seconds)
    {
        var arenaPosition = isPlaying ? new ArenaPosition(0, 0) : MatchSetupScreen.BoardIn(Play.Canvas!.Shape);
        growing?.Stop();
        zooming?.Stop();
        growing = board.Run(() => board.Glide(ArenaBoard.Middle + new System.Numerics.Vector2(arenaPosition.X, -arenaPosition.Y), arenaPosition.Size, seconds));
        zooming = camera.Run(() => camera.Zoom(isPlaying, seconds));
    }
}
