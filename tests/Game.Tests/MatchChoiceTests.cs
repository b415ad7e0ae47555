/*
 * Checks how MultiplayerSettings keeps outfits, sides and rival consistent, how owned outfits are
 * read from a save, and which analytics events a match causes. Items, rivals and arenas come from
 * the installed content, and each test gets its own game and settings. The analytics test runs a
 * MultiplayerController with players that never move and binds a Listener as the analytics
 * service, whose lines are compared in order.
 */
using Pawnhollow.Content;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>The player's choices for a match, and the analytics events about matches.</summary>
public sealed class MatchChoiceTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly ItemDataBase items;
    private readonly MultiplayerSettings settings;

    public MatchChoiceTests()
    {
        items = game.Game.Content.Get<ItemDataBase>("Items");
        // The player owns royal and bee. One step on from the initial outfit leads to royal, which
        // the first test relies on.
        settings = new MultiplayerSettings([.. MatchDefinitions.GetRivals(items)], [.. MatchDefinitions.GetArenas(items)],
            [Outfit("royal"), Outfit("bee")], Outfit("bee"));
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void SwapColors_moves_outfits_with_their_players()
    {
        settings.Challenger = settings.Challengers[1];
        settings.SetNextOutfit(isWhite: true);
        Assert.Equal(("outfit-royal", "outfit-gardener"), Coats());
        settings.SwapColors();
        Assert.Equal(("outfit-gardener", "outfit-royal"), Coats());
        // The swap changes the human's side but neither the kind of match nor the chosen rival.
        Assert.Equal((false, MatchType.HumanVsAI, settings.Challengers[1]), (settings.IsHumanWhite, settings.MatchType, settings.Challenger));
        // The rival can wear its own outfit, and all outfits that the player owns.
        settings.SetNextOutfit(isWhite: true);
        settings.SetNextOutfit(isWhite: true);
        // The rival has three outfits to choose from, its own and the two owned ones, so the third
        // step brings it back to the gardener.
        settings.SetNextOutfit(isWhite: true);
        Assert.Equal(("outfit-gardener", "outfit-royal"), Coats());
    }

    /// <summary>Two kings in the same outfit could not be told apart.</summary>
    [Theory]
    [InlineData("royal", "outfit-bee")]
    [InlineData("bee", "outfit-royal")]
    public void Rival_never_wears_players_outfit(string own, string expected)
    {
        settings.SetOutfit(isWhite: true, Outfit(own));
        // The player's outfit is set before the rival is chosen. Black must then get the other one
        // of the two owned outfits, so royal leads to bee and bee to royal.
        settings.Challenger = settings.Challengers[^1];
        Assert.Equal(expected, settings.Black.Outfit.Name);
    }

    [Fact]
    public void Match_for_two_players_resets_first_player_to_white()
    {
        settings.SwapColors();
        // No challenger means a second human. The swap before it had made the first player black,
        // so this also shows that the side is set back.
        settings.Challenger = null;
        Assert.Equal((true, MatchType.HumanVsHuman), (settings.IsHumanWhite, settings.MatchType));
    }

    /// <summary>
    /// Royal, passed as the default, is in each result although no record names it. In the first
    /// record the entry with amount 0 and the one from later are left out without a log entry. A
    /// torn record gives just the default and is logged, while a missing one is normal and stays
    /// silent.
    /// </summary>
    [Theory]
    [InlineData("""{"items":[{"item":"outfit-bee","amount":1},{"item":"outfit-ghost","amount":0},{"item":"outfit-from-later","amount":1}]}""",
        "outfit-bee outfit-royal", false)]
    [InlineData("torn", "outfit-royal", true)]
    [InlineData(null, "outfit-royal", false)]
    public void OwnedOutfits_reads_outfits_from_saved_inventory(string? record, string expected, bool isLogged)
    {
        var status = new ProfileStatus { Save = new Save() };
        if (record is not null) status.Save.SetSaveEntityData("inventory", record);
        var owned = OwnedOutfits.Of(status, items, Outfit("royal"), game.Game.Log);
        Assert.Equal(expected, string.Join(' ', owned.Select(outfit => outfit.Name)));
        Assert.Equal(isLogged, game.Failures.Any());
    }

    [Theory]
    [InlineData(false, "Start Arena Match opponent=rival-pawn", "Finish Arena Match opponent=rival-pawn total_moves=0 human_color=white winner=black",
        "Cancel Arena Match opponent=rival-pawn total_moves=0 human_color=white")]
    [InlineData(true, "Start Arena Match opponent=human", "Finish Arena Match opponent=human total_moves=0 selected_pov=side_by_side winner=black",
        "Cancel Arena Match opponent=human total_moves=0 selected_pov=side_by_side")]
    public void Analytics_logs_start_finish_and_cancel_of_match(bool isForTwo, params string[] expected)
    {
        var (services, match) = (game.Game.Services, new MultiplayerController());
        var heard = new Listener();
        // Bound before the GameAnalyticsController is added, so that the events of the match end
        // up in Lines.
        services.Bind<IAnalytics>().From(heard);
        services.Bind(match);
        services.Bind(settings);
        // Without a challenger the events report selected_pov in place of human_color, and the
        // opponent is "human".
        if (isForTwo) settings.Challenger = null;
        game.Add(match);
        game.Add(new GameAnalyticsController());
        var (white, black) = (game.Add(new Waiting()), game.Add(new Waiting()));
        game.RunOnMainThread(() => match.StartGame(white, black));
        game.Wait(0.1);
        game.RunOnMainThread(() => match.ForceMatchEnd(Winner.Black));
        game.Wait(0.1);
        // Stopping after the forced end still adds the cancel event, so one match gives all three
        // lines.
        game.RunOnMainThread(match.StopMatch);
        Assert.Equal(expected, heard.Lines);
        game.ExpectNoFailures();
    }

    private (string, string) Coats() => (settings.White.Outfit.Name, settings.Black.Outfit.Name);

    /// <summary>
    /// The cast throws if the content has an item of this name that is not an outfit.
    /// </summary>
    private Outfit Outfit(string name) => (Outfit)items.GetItem($"outfit-{name}");

    private sealed class Waiting : PlayerController
    {
        public override async Task<ChessEngine.Move> Move(ChessEngine.Board board)
        {
            // Never completes, so the match stays at total_moves=0 until the test ends it.
            await Until(() => false);
            return default;
        }
    }

    private sealed class Listener : IAnalytics
    {
        public List<string> Lines { get; } = [];

        public void LogEvent(string eventName) => Lines.Add(eventName);

        /// <summary>
        /// Writes the properties in the order they are enumerated, so the expected texts also fix
        /// that order.
        /// </summary>
        public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties) =>
            Lines.Add($"{eventName} {string.Join(' ', properties.Select(property => $"{property.Key}={property.Value}"))}");

        public void Initialize(string apiKey, string appName)
        {
        }

        public void SetUserProperty(string propertyName, string value)
        {
        }

        public void SetUserProperty(string propertyName, int value)
        {
        }

        public void SetUserProperty(string propertyName, bool value)
        {
        }

        public void SetUserId(string userId)
        {
        }
    }
}
