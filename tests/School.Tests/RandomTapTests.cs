using Pawnhollow.Backend;
using Pawnhollow.Framework;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Random taps and keys never open pages for teachers. No digits are tapped, because the code could be guessed.</summary>
public sealed class RandomTapTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly Type[] ForTeachers =
    [
        typeof(ProfileManagement), typeof(ProfileImport), typeof(SettingMenu),
        typeof(ClassChoice), typeof(ClassCodeDialog), typeof(LegalInfoViewer),
    ];

    private static readonly Key[] Keys =
        [Key.Escape, Key.Escape, Key.Enter, Key.Space, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down, Key.Backspace];

    private static readonly string[] ToolButtons = ["Pebblecap.StatusMenu.TeacherTools", "Pebblecap.Login.LogOut", "who plays menu", "menu"];

    private readonly int taps = LongTests.IsWanted ? 20_000 : 1_000;

    [Fact]
    public void Random_taps_of_pupil_open_no_teacher_tools()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ida");
        device.Tap("octopus");
        device.Tap("this is me");
        TapRandomly(device, typeof(TeacherCodeView), () =>
        {
            // On the greeting screen a random tap may log the pupil out. Then log in again.
            if (device.Services.Get<ILoginAccessController>().CurrentUser is not null) return;
            device.Game.Press(Key.Escape);
            device.LogIn(UserType.Student, "Ida");
            device.Game.WaitForExternal(() => device.Scene != nameof(Login));
        });
    }

    [Fact]
    public void Random_taps_in_locked_main_menu_open_no_teacher_tools()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        device.Tap("back");
        device.Game.RunOnMainThread(() => device.Services.Get<TeacherMode>().Active = false);
        var user = device.Services.Get<ILoginAccessController>().CurrentUser;
        TapRandomly(device, typeof(NumberWordsGate));
        Assert.Equal(user, device.Services.Get<ILoginAccessController>().CurrentUser);
    }

    /// <param name="device">The computer.</param>
    /// <param name="gate">The parental gate that the taps must reach, but not pass.</param>
    /// <param name="logInAgain">Called before each tap.</param>
    private void TapRandomly(SchoolTestDevice device, Type gate, Action? logInAgain = null)
    {
        var game = device.Game;
        var (random, screens, teacherMode) = (new Random(LongTests.FirstSeed), device.Services.Get<Screens>(), device.Services.Get<TeacherMode>());
        var pages = new List<string>();
        game.Game.Browser.Opener = address =>
        {
            pages.Add(address);
            return device.BrowserDriver.Open(address);
        };
        var (seen, doors) = (new HashSet<string>(), new HashSet<string> { nameof(StatusMenu), gate.Name });
        // While the services are slow, many taps miss the buttons that lead to the tools.
        for (var i = 0; i < taps || (!doors.IsSubsetOf(seen) && i < 5 * taps); i++)
        {
            logInAgain?.Invoke();
            // Sometimes tap the buttons that lead to the tools directly, so that each run covers them.
            if (i % 20 < 3 && ToolButtons.Select(game.Game.Input.Find).FirstOrDefault(door => door is not null) is { } door) game.Tap(door);
            else if (random.Next(8) == 0) game.Press(Keys[random.Next(Keys.Length)]);
            else game.TapSomewhere(random);
            game.Step(random.Next(1, 20));
            foreach (var sheet in screens.Open) seen.Add(sheet.GetType().Name);
            Assert.DoesNotContain(screens.Open, sheet => ForTeachers.Contains(sheet.GetType()));
            Assert.False(teacherMode.Active);
            Assert.DoesNotContain(pages, page => page.EndsWith("/classes", StringComparison.Ordinal) || page.Contains("/users/edit")
                || page == fixture.Services.Addresses.School.TeacherGuide);
        }
        // Otherwise the run has tested nothing.
        Assert.Superset(doors, seen);
        game.ExpectNoFailures();
    }
}
