/*
 * Covers the small building blocks of the core: sleep and resume notices, installers, preferences,
 * reflection helpers and the Result type. The sleep tests bind handlers, then change the focus and
 * suspension of a test game and look at what SleepRecorder noted. The private classes at the end
 * are the fixtures, among them a three-level class chain for TypeUtils and an installer that binds
 * nothing.
 */
using System.Reflection;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class CoreUtilityTests
{
    [Fact]
    public void Lost_focus_and_suspension_count_as_one_sleep()
    {
        var recorder = new SleepRecorder();
        using var game = new TestGame(game =>
        {
            // Bound ahead of the recorder, so its exception must not keep the recorder from being
            // told.
            game.Services.Bind<IApplicationEventHandler>().From(new FailingSleepHandler());
            game.Services.Bind<IApplicationEventHandler>().From(recorder);
            new CoreInstaller().Install(game.Services);
        });
        game.Game.SetFocused(true);
        // Sleep begins here. Losing the focus as well adds no second call, and regaining it does
        // not resume while the game is still suspended. Only the end of the suspension does.
        game.Game.SetSuspended(true);
        game.Game.SetFocused(false);
        Thread.Sleep(20);
        game.Game.SetFocused(true);
        game.Game.SetSuspended(false);
        Assert.Equal(["sleep", "resume"], recorder.Calls);
        // The lower limit is below the 20 ms of the pause, which leaves room for a coarse clock.
        Assert.InRange(recorder.Away.TotalMilliseconds, 15, 10_000);
        // The failing handler throws at each sleep, so a single failure also confirms a single
        // sleep.
        Assert.Single(game.Failures);
    }

    /// <summary>
    /// The system clock measures the absence, because stopwatches stand still while the computer sleeps. The child may have played on another
    /// device meanwhile. Some computers report the lost focus only when they wake up.
    /// </summary>
    [Theory]
    [InlineData(8, false, 8, 9)]
    [InlineData(8, true, 8, 9)]
    [InlineData(-1, false, 0, 1)]
    public void Absence_includes_time_while_computer_was_asleep(int hours, bool isReportedLate, int least, int most)
    {
        var recorder = new SleepRecorder();
        using var game = new TestGame(game =>
        {
            game.Services.Bind<IApplicationEventHandler>().From(recorder);
            new CoreInstaller().Install(game.Services);
        });
        // In the late case the loss of focus is reported only after the clock has moved, and the
        // eight hours must be counted all the same.
        if (!isReportedLate) game.Game.SetFocused(false);
        // With -1 the clock is set back by an hour, and the absence must then be zero or a little
        // more, not negative.
        game.TestTimeProvider.Advance(TimeSpan.FromHours(hours));
        // If the loss was already reported, this repeats it and must not restart the measurement.
        game.Game.SetFocused(false);
        game.Game.SetFocused(true);
        Assert.InRange(recorder.Away.TotalHours, least, most);
    }

    /// <summary>At a school, each of sixty pupils has several services of the same types.</summary>
    [Fact]
    public void Log_names_each_type_of_resuming_service_once()
    {
        using var game = new TestGame(game =>
        {
            // Both recorders are told of the resume, but their common type may appear in only one
            // line of the log.
            for (var i = 0; i < 2; i++) game.Services.Bind<IApplicationEventHandler>().From(new SleepRecorder());
            new CoreInstaller().Install(game.Services);
        });
        game.Game.SetFocused(false);
        game.Game.SetFocused(true);
        Assert.Single(game.Lines, line => line.Message.Contains(nameof(SleepRecorder)));
    }

    [Fact]
    public void Installer_without_promised_binding_is_named_in_error()
    {
        // The type argument of Installer is the promise. Install checks it after InstallBindings,
        // which binds nothing here.
        Assert.Contains("does not bind a type IAnalytics",
            Assert.Throws<InjectionException>(() => new IncompleteInstaller().Install(new Container())).Message);
    }

    [Fact]
    public void FreshStart_clears_all_preferences()
    {
        using var game = new TestGame();
        game.Game.Preferences.Set("language", "fi");
        // DataPersistence puts its prefix before the key, so this value is stored as Olda.
        new DataPersistence(game.Game.Preferences, "Old").SetString("a", "1");
        // The fresh start must clear entries outside its own prefix too, both the plain language
        // and Olda.
        new DataStorageInstaller("New") { FreshStart = true }.Install(game.Game.Services);
        Assert.False(game.Game.Preferences.Has("language") || game.Game.Preferences.Has("Olda"));
        game.Game.Services.Get<IDataStorage>().SetString("a", "2");
        Assert.Equal("2", game.Game.Preferences.Get("Newa"));
    }

    [Fact]
    public void TypeUtils_finds_base_types_and_inherited_fields()
    {
        const BindingFlags Hidden = BindingFlags.Instance | BindingFlags.NonPublic;
        // Deep reaches Base<int> through Middle, so the search has to climb more than one level
        // and compare the open generic type.
        Assert.True(TypeUtils.ExtendsGeneric(typeof(Deep), typeof(Base<>)));
        // A type does not count as extending itself, and object does not count as a base type.
        Assert.False(TypeUtils.ExtendsGeneric(typeof(Base<int>), typeof(Base<>)));
        Assert.False(TypeUtils.Extends(typeof(Deep), typeof(Deep)) || TypeUtils.Extends(typeof(Deep), typeof(object)));
        // Reflection does not return private fields of a base class, so the helper has to climb
        // the chain when asked. With Middle as the last argument it stops before Base, where the
        // field is declared.
        Assert.Null(TypeUtils.GetField(typeof(Deep), "hidden", Hidden));
        Assert.NotNull(TypeUtils.GetField(typeof(Deep), "hidden", Hidden, true));
        Assert.Null(TypeUtils.GetField(typeof(Deep), "hidden", Hidden, true, typeof(Middle)));
    }

    [Fact]
    public void Result_holds_either_value_or_error()
    {
        Result<int, IOException> good = 3;
        Result<int, IOException> bad = new IOException("no");
        // A default Result must count as an error without an exception. Taken for a success it
        // would say 0 instead of none.
        Assert.Equal(("3", "no", "none"), (Say(good), Say(bad), Say(default)));
        Assert.Equal((3, 7), (good.SuccessValueOr(7), bad.SuccessValueOr(7)));

        static string Say(Result<int, IOException> result) => result.Match(value => $"{value}", error => error?.Message ?? "none");
    }

    private class Base<T>
    {
        private readonly T hidden = default!;

        public override string ToString() => $"{hidden}";
    }

    private abstract class Middle : Base<int>;

    private sealed class Deep : Middle;

    private sealed class IncompleteInstaller : Installer<IAnalytics>
    {
        protected override void InstallBindings(Container container)
        {
        }
    }

    private sealed class FailingSleepHandler : IApplicationSleepHandler
    {
        public void OnApplicationSleep() => throw new InvalidOperationException("Let me stay up.");
    }

    private sealed class SleepRecorder : IApplicationSleepHandler, IApplicationResumeHandler
    {
        public List<string> Calls { get; } = [];

        public TimeSpan Away { get; private set; }

        /// <summary>
        /// Differs from the type name on purpose for the log test, which passes only if the message
        /// names the type rather than the text of the object.
        /// </summary>
        public override string ToString() => "recorder";

        public void OnApplicationSleep() => Calls.Add("sleep");

        public void OnApplicationResume(TimeSpan inactivity)
        {
            Calls.Add("resume");
            Away = inactivity;
        }
    }
}
