/*
 * Checks smaller services of the core: sleeping and waking, commands, settings, stored
 * preferences, type lookup, collections and results. The tests share no state; those that need a
 * game build their own TestGame and bind services in its callback, and the others call the code
 * directly. The private classes at the end are the handlers, settings and type hierarchy that the
 * tests rely on. Some expected results depend on their exact shape, so a change there can break a
 * test far above.
 */
using System.Reflection;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class ServiceTests
{
    [Fact]
    public void OneAbsenceIsOneSleepAndOneAwakening()
    {
        var sleeper = new Sleeper();
        using var game = new TestGame(game =>
        {
            // Bound before the sleeper, so its exception comes first. The sleeper must be called
            // all the same, and the exception becomes the single failure.
            game.Services.Bind<IApplicationEventHandler>().From(new Grumbler());
            game.Services.Bind<IApplicationEventHandler>().From(sleeper);
            new CoreInstaller().Install(game.Services);
        });
        // The game has focus already, so this must not count as waking. Pausing then starts the
        // absence, and losing focus adds nothing to it. When focus returns the game is still
        // paused, so only the last call ends the absence.
        game.Game.SetFocused(true);
        game.Game.SetPaused(true);
        game.Game.SetFocused(false);
        Thread.Sleep(20);
        game.Game.SetFocused(true);
        game.Game.SetPaused(false);
        Assert.Equal(["sleep", "resume"], sleeper.Calls);
        // The lower limit is below the 20 ms of sleep to allow for coarse clocks, the upper one
        // leaves room for a slow machine.
        Assert.InRange(sleeper.Away.TotalMilliseconds, 15, 10_000);
        Assert.Single(game.Failures);
    }

    /// <summary>Then stopwatches stand still, and the child may have played elsewhere.</summary>
    [Theory]
    [InlineData(8, 8, 9)]
    [InlineData(-1, 0, 1)]
    public void ANightWithTheComputerAsleepIsAnAbsenceToo(int hours, int least, int most)
    {
        var sleeper = new Sleeper();
        using var game = new TestGame(game =>
        {
            game.Services.Bind<IApplicationEventHandler>().From(sleeper);
            new CoreInstaller().Install(game.Services);
        });
        game.Game.SetFocused(false);
        // Moves only the calendar, while hardly any real time passes. Eight hours must therefore
        // come from the calendar, and a clock set back by one hour must give an absence of about
        // zero, not a negative one.
        game.Calendar.Pass(TimeSpan.FromHours(hours));
        game.Game.SetFocused(true);
        Assert.InRange(sleeper.Away.TotalHours, least, most);
    }

    [Fact]
    public void ACommandIsDoneWhenItsSceneIsThere()
    {
        using var game = new TestGame(game => game.Content.Add<SceneTemplate>("Beach", new Beach()));
        List<float> progress = [];
        var load = new LoadSceneCommand("Beach");
        // The command is made by hand and not by the container, so its dependencies have to be
        // filled in before it runs.
        game.Game.Services.Inject(load);
        game.Play(() => load.Execute(progress: new Listener(progress.Add)));
        Assert.NotNull(game.Game.Scenes.Find("Beach"));
        // The last report must be the full 1. Earlier ones are left open.
        Assert.Equal(1, progress[^1]);
        // The token is cancelled before the start. ThrowsAny also accepts derived exceptions such
        // as TaskCanceledException.
        Assert.ThrowsAny<OperationCanceledException>(() => game.Play(() => load.Execute(new CancellationToken(true))));
        // One that stands in settings gets what it needs when somebody asks for it.
        game.Game.Services.Bind(new DebugLogCommand("hello", new Sleeper(), LogKind.Warning)).As<ICommand>().Injected();
        // The command is complete when Execute returns, so nothing has to be played. Its line
        // joins the text and the ToString of the sleeper to "hello (sleeper)".
        Assert.True(game.Game.Services.Get<ICommand>().Execute().IsCompletedSuccessfully);
        Assert.Contains(new LogEntry(LogKind.Warning, "hello (sleeper)"), game.Lines);
    }

    [Fact]
    public void SettingsAreBoundAsACopyAndTheFirstOfAKindCounts()
    {
        var original = new World { Saves = new SaveSystemSettings { Enabled = false } };
        var container = new Container();
        new SettingsInstaller(original).Install(container);
        // World binds two objects of this type. The first one carries the false from the original.
        Assert.False(container.Get<SaveSystemSettings>().Enabled);
        container.Get<SaveSystemSettings>().Enabled = true;
        // The installer binds a copy, so a change during play must not reach the original
        // settings.
        Assert.False(original.Saves.Enabled);
        Assert.Contains("does not bind a type IAnalytics",
            Assert.Throws<InjectionException>(() => new Forgetful().Install(container)).Message);
    }

    [Fact]
    public void AFreshStartForgetsAllPreferences()
    {
        using var game = new TestGame();
        game.Game.Preferences.Set("language", "fi");
        new DataPersistence(game.Game.Preferences, "Old").SetString("a", "1");
        // Clears the preferences of all prefixes, so both "language" and the entry written through
        // "Old" are gone.
        new DataStorageInstaller("New") { FreshStart = true }.Install(game.Game.Services);
        Assert.Empty(game.Game.Preferences.Keys);
        game.Game.Services.Get<IDataStorage>().SetString("a", "2");
        // The key is the prefix directly followed by the name: "New" and "a" give "Newa".
        Assert.Equal("2", game.Game.Preferences.Get("Newa"));
    }

    [Fact]
    public void KnowsWhatATypeIsBuiltOn()
    {
        const BindingFlags Hidden = BindingFlags.Instance | BindingFlags.NonPublic;
        Assert.True(TypeUtils.ExtendsGeneric(typeof(Deep), typeof(Base<>)));
        // A type does not extend itself, and object does not count as a base, as the next line
        // shows.
        Assert.False(TypeUtils.ExtendsGeneric(typeof(Base<int>), typeof(Base<>)));
        Assert.False(TypeUtils.Extends(typeof(Deep), typeof(Deep)) || TypeUtils.Extends(typeof(Deep), typeof(object)));
        Assert.Null(TypeUtils.GetField(typeof(Deep), "hidden", Hidden));
        // Reflection does not return private fields of base classes, so the search has to climb
        // from Deep through Middle to Base. With Middle as the limit, in the next call, it ends
        // before it gets there.
        Assert.NotNull(TypeUtils.GetField(typeof(Deep), "hidden", Hidden, true));
        Assert.Null(TypeUtils.GetField(typeof(Deep), "hidden", Hidden, true, typeof(Middle)));
        // Searches the whole test assembly, so another class built on Base anywhere in it would
        // break this list. Abstract classes are included.
        Assert.Equal([typeof(Middle), typeof(Deep)], ReflectionUtils.GetAllTypesExtendingGeneric([typeof(Deep).Assembly], typeof(Base<>)));
        Assert.Contains(typeof(Sleeper),
            ReflectionUtils.GetAllTypesImplementing([typeof(Deep).Assembly], typeof(IApplicationEventHandler)));
        // Deep is a class and no interface. The list of assemblies is empty, so the error must
        // come from checking the argument and not from the search.
        Assert.Throws<ArgumentException>("requiredInterface", () => ReflectionUtils.GetAllTypesImplementing([], typeof(Deep)));
    }

    [Fact]
    public void ACollectionHoldsNothingTwice()
    {
        var hats = new AssetCollection<string>("hats") { "crown" };
        Assert.Equal("Item crown is already contained by asset collection hats",
            Assert.Throws<ArgumentException>(() => hats.Add("crown")).Message);
        // One removal empties the collection, so the rejected second Add has left nothing behind.
        Assert.True(hats.Remove("crown"));
        Assert.Empty(hats);
    }

    [Fact]
    public void AResultIsOneOrTheOther()
    {
        Result<int, IOException> good = 3;
        Result<int, IOException> bad = new IOException("no");
        // A default result holds neither a value nor an error. Match then takes the error branch
        // with null, which is why Say needs the ?. and answers "none".
        Assert.Equal(("3", "no", "none"), (Say(good), Say(bad), Say(default)));
        Assert.Equal((3, 7), (good.SuccessValueOr(7), bad.SuccessValueOr(7)));

        static string Say(Result<int, IOException> result) => result.Match(value => $"{value}", error => error?.Message ?? "none");
    }

    private class Base<T>
    {
        /// <summary>
        /// Private and declared only here, so that it can be found from Deep only by looking into
        /// base classes.
        /// </summary>
        private readonly T hidden = default!;

        public override string ToString() => $"{hidden}";
    }

    private abstract class Middle : Base<int>;

    private sealed class Deep : Middle;

    private sealed class Beach : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }

    private sealed class World : MasterSettings
    {
        public required SaveSystemSettings Saves { get; init; }

        /// <summary>
        /// Two objects of the same type on purpose, with the one that must win in front.
        /// </summary>
        public override IEnumerable<object> GetBindings() => [Saves, new SaveSystemSettings()];

        /// <summary>
        /// Creates a new inner object too. If the copy shared Saves, a change to the bound settings
        /// would reach the original.
        /// </summary>
        public override MasterSettings Copy() => new World { Saves = new SaveSystemSettings { Enabled = Saves.Enabled } };
    }

    /// <summary>
    /// Promises IAnalytics by its base class but binds nothing, which Install has to notice
    /// afterwards.
    /// </summary>
    private sealed class Forgetful : Installer<IAnalytics>
    {
        protected override void InstallBindings(Container container)
        {
        }
    }

    private sealed class Grumbler : IApplicationSleepHandler
    {
        public void OnApplicationSleep() => throw new InvalidOperationException("Let me stay up.");
    }

    private sealed class Sleeper : IApplicationSleepHandler, IApplicationResumeHandler
    {
        /// <summary>
        /// Keeps the order of the calls, so a doubled or early notice shows up in the comparison.
        /// </summary>
        public List<string> Calls { get; } = [];

        public TimeSpan Away { get; private set; }

        public override string ToString() => "sleeper";

        public void OnApplicationSleep() => Calls.Add("sleep");

        public void OnApplicationResume(TimeSpan inactivity)
        {
            Calls.Add("resume");
            Away = inactivity;
        }
    }
}
