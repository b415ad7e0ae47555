using Pawnhollow.Content;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Analytics report how far a player gets, and never who it is.</summary>
public sealed class LevelAnalyticsTests
{
    private const string Name = "Zebedee";

    private readonly Notebook notes = new();

    [Fact]
    public void Analytics_report_every_chapter_start_but_one_completion()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = Open(ChapterTestData.Beach, folder, fromTitle: false))
        {
            child.SwitchProfile(Name);
            Assert.Equal(["Start Level Pawnhollow0 0", "Click Story Mode", "Start Level Pawnhollow0 0"], notes.Take());
            child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("crown"), 1));
            child.PlacePieceAt("18,2");
            child.EnterBattle("19,2");
            child.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
            child.Walk("24,3 25,2");
            child.Game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen);
            child.CloseCelebration();
            child.Game.Wait(5);
            ContinueThroughGate(child, "26,2", nameof(MeadowChapter), ChapterTestData.Meadow.Rows);
            Assert.Equal(["Complete Level Pawnhollow0 0", "Start Level Pawnhollow1 1"], notes.Take());
            Assert.Equal((FormattableString.Invariant($"{1f / ChapterTestData.Story.Count}"), "1"), (notes.Properties["game_completion_percentage"], notes.Properties["crowns"]));
        }
        // Back again, and once more to the end of the beach.
        using (var child = Open(ChapterTestData.Meadow, folder, fromTitle: true))
        {
            ContinueThroughGate(child, "0,21", nameof(BeachChapter), BeachPlayer.Rows);
            ContinueThroughGate(child, "26,2", nameof(MeadowChapter), ChapterTestData.Meadow.Rows);
            Assert.Equal(["Click Story Mode", "Start Level Pawnhollow1 1", "Start Level Pawnhollow0 0", "Start Level Pawnhollow1 1"], notes.Take());
        }
        Assert.DoesNotContain(notes.Everything, one => one.Contains(Name, StringComparison.OrdinalIgnoreCase));
        Directory.Delete(folder, true);
    }

    private ChapterDriver Open(ChapterTestData book, string folder, bool fromTitle) => new(book.Chapter, book.Rows, folder, fromTitle, game =>
    {
        game.Services.Unbind<IAnalytics>();
        game.Services.Bind<IAnalytics>().From(notes);
    });

    private static void ContinueThroughGate(ChapterDriver child, string gate, string chapter, int rows)
    {
        child.Game.Until(() => child.World.PlayerTurn);
        child.Tap(gate);
        child.ContinueInChapter(chapter, rows);
        child.Game.Wait(0.5);
    }

    private sealed class Notebook : IAnalytics
    {
        private readonly List<string> events = [];

        public Dictionary<string, string> Properties { get; } = [];

        public List<string> Everything { get; } = [];

        public string[] Take()
        {
            var taken = events.ToArray();
            events.Clear();
            return taken;
        }

        public void Initialize(string apiKey, string appName)
        {
        }

        public void LogEvent(string eventName) => LogEvent(eventName, new Dictionary<string, object>());

        public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
        {
            events.Add(string.Join(' ', properties.Values.Prepend(eventName)));
            Everything.Add($"{eventName}: {string.Join(", ", properties)}; {string.Join(", ", Properties)}");
        }

        public void SetUserProperty(string propertyName, string value) => Properties[propertyName] = value;

        public void SetUserProperty(string propertyName, int value) => Properties[propertyName] = $"{value}";

        public void SetUserProperty(string propertyName, bool value) => Properties[propertyName] = $"{value}";

        public void SetUserId(string userId) => Properties["id"] = userId;
    }
}
