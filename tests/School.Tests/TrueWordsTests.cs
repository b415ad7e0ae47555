using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>What a teacher reads about children and services holds at that moment.</summary>
public sealed class TrueWordsTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose()
    {
        fixture.Mend();
        fixture.Services.Town.BeginAnew();
    }

    /// <summary>That happens each August. What the child has found since waits here, should it come back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverHasLeftTheClassHoldsNobodyBack(bool hasNews)
    {
        using var computer = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.Town.Change(all => all.Classes.Count(one => one.Pupils.Remove("pupil-mia")));
        // What opened its storage is forgotten overnight.
        computer.Restart();
        computer.WaitForScene("MainMenu");
        if (hasNews) GetHelp("pupil-mia");
        computer.Tap("menu");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
        Assert.Empty(computer.Children);
        Assert.Equal(hasNews, Directory.GetFiles(Path.Combine(computer.Game.Folder, "data")).Any(file => file.Contains("mia")));
        Assert.DoesNotContain(Directory.GetFiles(Path.Combine(computer.Game.Folder, "data")), file => file.Contains("noah"));
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        Assert.Equal(hasNews, computer.Children.Get("pupil-mia") is { } mia && computer.Services.Get<ProfileFiles>().Use(mia, file => file.Progress.Status.AssistMode));
        computer.Game.ExpectNoFailures();

        void GetHelp(string child) => computer.Game.Do(() => computer.Services.Get<ProfileFiles>().Use(
            computer.Children.Get(child)!, file => file.Progress.Change(status =>
            {
                status.AssistMode = true;
                (status.Save = new Save()).SetSaveEntityData("a shell", "{}");
            })));
    }

    /// <summary>The school keeps silent, and the teacher closes the window. A child may be the next who comes.</summary>
    [Fact]
    public void WhoHasWantedToLogOutLeavesNoOpenTools()
    {
        using var computer = LogOutSlowly();
        computer.Game.Wait(5.1);
        computer.Game.Press(Key.Escape);
        computer.Game.UntilOutside(() => computer.Services.Get<TeacherMode>().Active, what: "open tools for who stays");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Tap("Pebblecap.Yes");
        computer.Restart(fixture.Mend);
        computer.WaitForScene("MainMenu");
        Assert.False(computer.Services.Get<TeacherMode>().Active);
    }

    /// <summary>The login has been refused meanwhile. What still waits for the school ends when she is gone.</summary>
    [Fact]
    public void WhoIsSignedOutWhileSheLogsOutLeavesNoOpenTools()
    {
        using var computer = LogOutSlowly();
        computer.Game.Wait(1);
        computer.Game.Do(() => _ = computer.Services.Get<ILoginAccessController>().ForceLogout());
        computer.WaitForScene("Login");
        computer.Game.Wait(2);
        Assert.False(computer.Services.Get<TeacherMode>().Active);
    }

    /// <summary>Her teacher sees by the list who that is.</summary>
    [Fact]
    public void WhoeverHasLeftTheClassIsShownWithoutIt()
    {
        using var computer = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.Town.Change(all => all.Classes.Count(one => one.Pupils.Remove("pupil-mia")));
        computer.Tap("synchronize pupil-mia");
        computer.Game.UntilOutside(() => computer.Children.Get("pupil-mia")!.Groups.Count == 0);
        computer.Tap("edit pupil-mia");
        computer.Type("Maja");
        computer.Tap("done");
        computer.WaitForWords("Pebblecap.Profiles.HasLeft", "Mia");
    }

    [Fact]
    public async Task WithoutAConnectionWhatIsSafeIsStillCalledSafe()
    {
        using var computer = BringIn("pupil-mia", "pupil-noah");
        await fixture.Without(() =>
        {
            // There is nothing more to ask.
            computer.Tap("delete pupil-mia");
            computer.Tap("Pebblecap.Yes");
            computer.Game.UntilOutside(() => computer.Children.Count == 1);
            computer.Tap("back");
            computer.Tap("menu");
            computer.Tap("Pebblecap.Login.LogOut");
            computer.Tap("Pebblecap.Yes");
            computer.Tap("Pebblecap.TryAgain");
            computer.WaitForWords("Pebblecap.Login.LogoutOffline");
            computer.Save("school-13-safe-anyway");
        });
    }

    [Theory]
    [InlineData("deleted", "Pebblecap.StatusMenu.ClassGone")]
    [InlineData("given away", "Pebblecap.StatusMenu.ClassNotYours")]
    [InlineData("silent", "Pebblecap.StatusMenu.ClassCodeDisplayMessage")]
    public void OnlyAClassOfOnesOwnHasACode(string state, string words)
    {
        using var computer = BringIn("pupil-mia");
        computer.Tap("back");
        if (state == "silent") fixture.Services.Switches.Trouble = Trouble.Down;
        else fixture.Services.Town.Change(all => state == "deleted" ? all.Classes.RemoveAll(one => one.Name == "1 A") : all.Classes[0].Teachers.RemoveAll(_ => true));
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.ClassCode");
        computer.WaitForWords(words, "1 A");
    }

    /// <summary>A gateway that has lost the way to the school knows nothing of its classes, and a list with gaps may lack this one.</summary>
    [Theory]
    [InlineData(Trouble.None, "nope9", "Pebblecap.ErrorMessage.NoOwnClassCode")]
    [InlineData(Trouble.NotFound, "shel2", "Pebblecap.Dialog.SomethingWrong.Message")]
    [InlineData(Trouble.Gaps, "crab1", "Pebblecap.Dialog.SomethingWrong.Message")]
    public void OnlyTheSchoolSaysThatNoClassHasACode(Trouble trouble, string code, string words)
    {
        using var computer = BringIn("pupil-mia");
        JoinClass(computer, code, trouble);
        computer.WaitForWords(words, code.ToUpperInvariant());
    }

    /// <summary>The school has not answered when the window closes, and nobody has waited for it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AChildIsInItsClassTheNextDayOrItsTeacherHearsOfIt(bool isThere)
    {
        using var computer = BringIn("pupil-mia");
        JoinClass(computer, "shel2", Trouble.Slow, "class-2b/profiles");
        computer.Game.Wait(5.1);
        computer.Game.Tap("give up");
        computer.WaitFor("Pebblecap.StatusMenu.JoinClass");
        if (!isThere) fixture.Services.Town.Change(all => all.Classes.RemoveAll(one => one.Name == "2 B"));
        computer.Restart(fixture.Mend);
        computer.WaitForScene("MainMenu");
        if (isThere)
        {
            computer.Game.UntilOutside(() => computer.Children.Single().Groups.Count == 2);
            Assert.Contains("pupil-mia", fixture.Services.Town.Ask(all => all.Classes.Find(one => one.Name == "2 B")!.Pupils));
            return;
        }
        computer.Game.Wait(12);
        computer.Game.UntilOutside(() => computer.Services.Get<WebRequests>().UnderWay == 0);
        computer.Tap("children");
        computer.WaitForWords("late-class", "Mia");
        Assert.IsType<Question>(computer.Services.Get<Screens>().Open[^1]);
    }

    /// <summary>The window closes before it is known which class has this code.</summary>
    [Fact]
    public void ATeacherHearsTheNextDayThatAChildIsNotInItsClass()
    {
        using var computer = BringIn("pupil-mia");
        JoinClass(computer, "shel2", Trouble.Slow, "groups");
        computer.Game.UntilOutside(() => fixture.Services.Switches.Waiting > 0, what: "a silent school");
        computer.Restart(fixture.Mend);
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        computer.WaitForWords("late-class", "Mia");
    }

    /// <summary>Its teacher has not waited for it, and does nothing more.</summary>
    [Fact]
    public void AReportOfAProblemArrivesWhenTheLineIsBack()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        var silence = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (fixture.Services.Switches.Gate, fixture.Services.Switches.Only) = (silence.Task, "diagnostics");
        foreach (var name in new[] { "menu", "Pebblecap.StatusMenu.Settings", "report", "Pebblecap.Yes" }) computer.Tap(name);
        computer.Game.Wait(5.1);
        computer.Game.Press(Key.Escape);
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        silence.SetResult();
        computer.Game.UntilOutside(() => computer.Game.Lines.Any(line => line.Message.Contains("waits in unsentReports")), what: "a failure");
        fixture.Mend();
        computer.Game.Wait(300);
        computer.Game.UntilOutside(() => Reports().Any(), what: "a report");
        Assert.StartsWith("message: Sent from MainMenu\nuserId: teacher-ada\n", Reports().Single().ReplaceLineEndings("\n"));

        IEnumerable<string> Reports() => fixture.Services.Received.Messages.Where(one => one.Service == "Diagnostics").Select(one => one.Text);
    }

    /// <summary>Nobody leaves the game for that, and nothing is touched.</summary>
    [Fact]
    public async Task TheSignOverAGameGoesWhenTheLineIsBack()
    {
        using var computer = BringIn("pupil-mia");
        computer.Tap("back");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Load("BeachChapter");
        var sign = await Break();
        computer.Game.UntilOutside(() => sign.Opacity == 0, what: "no sign");

        async Task<OfflineSign> Break()
        {
            await fixture.Without(() =>
            {
                computer.Game.Do(() => computer.Services.Get<PupilCare>().Send(computer.Children.Single(), isChanged: false));
                computer.Tap("who plays menu");
                computer.Game.UntilOutside(() => Sign().Opacity == 1, what: "a sign");
            });
            return Sign();
        }

        OfflineSign Sign() => computer.Game.Game.Scenes.All<OfflineSign>().Single();
    }

    /// <summary>The server takes its time to let him in.</summary>
    [Fact]
    public void WhoHasSignedInIsNotSentToThePageAgain()
    {
        using var computer = new SchoolComputer(fixture.Services);
        var silence = new TaskCompletionSource();
        (fixture.Services.Switches.Gate, fixture.Services.Switches.Only) = (silence.Task, "/token");
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.Game.UntilOutside(() => fixture.Services.Switches.Waiting > 0);
        computer.Game.Wait(1);
        computer.Save("school-15-back-from-the-page");
        Assert.Empty(computer.Services.Get<Screens>().Open);
        Assert.True(computer.Services.Get<Scenes.SpinnerView>().Visible);
        silence.SetResult();
        computer.WaitForScene("MainMenu");
    }

    /// <summary>The browser works all the while.</summary>
    [Fact]
    public void ASlowServerIsNoMissingConnection()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Teacher");
        computer.Calendar.CountsFrames = true;
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap("Teacher");
        computer.WaitForWords("Pebblecap.Dialog.NoAnswer.Message");
    }

    [Fact]
    public void NorIsItOneAtTheDesk()
    {
        using var computer = BringIn("pupil-mia");
        computer.Calendar.CountsFrames = true;
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap("synchronize pupil-mia");
        computer.Game.UntilOutside(() => computer.Game.Game.Scenes.All<OfflineSign>().First().Opacity == 1, what: "a sign");
        computer.WaitForWords("Pebblecap.Profiles.NoAnswer");
        computer.Save("school-08-slow");
    }

    /// <summary>It is no class, and has no name of its own.</summary>
    [Fact]
    public void OnThisComputerIsSaidInTheLanguageOfNow()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        computer.Game.Do(() => computer.Services.Get<LocalPupils>().Add("Toni", "crab"));
        computer.Game.Do(() => computer.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        computer.Game.Do(() => _ = computer.Services.Get<Framework.Screens>().Show(new ProfileManagement()));
        computer.WaitForWords("Pebblecap.Profiles.LocalClassLabel");
        computer.Save("school-08-on-this-computer");
    }

    /// <summary>No cloud has anything of it, and no login brings it back.</summary>
    [Fact]
    public void OfADeletedChildOfThisComputerNothingStays()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        computer.OpenTools();
        computer.Game.Do(() => computer.Services.Get<LocalPupils>().Add("Toni", "crab"));
        var toni = computer.Children.Single();
        computer.Game.Do(() => computer.Services.Get<ProfileFiles>().Use(toni, file => file.Progress.Change(status => status.AssistMode = true)));
        computer.Tap("children");
        computer.Tap("delete " + toni.Id);
        computer.WaitForWords("are-you-sure-you-want-to-delete-this-user-profile");
        computer.Tap("Pebblecap.Yes");
        computer.Game.UntilOutside(() => computer.Children.Count == 0);
        var folder = Path.Combine(computer.Game.Folder, "data");
        computer.Restart(() => Assert.DoesNotContain(Directory.GetFiles(folder), file => file.Contains(toni.Id) || File.ReadAllText(file).Contains("Toni")));
    }

    /// <summary>From the list of all children. Whoever is asked for the class has trouble.</summary>
    private void JoinClass(SchoolComputer computer, string code, Trouble trouble, string only = "")
    {
        computer.Tap("back");
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.JoinClass");
        computer.Tap("Pebblecap.Yes");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (trouble, only);
        computer.Type(code);
        computer.Tap("join");
    }

    /// <summary>From the main menu to the list of all children.</summary>
    private SchoolComputer BringIn(params string[] pupils)
    {
        var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn(pupils);
        return computer;
    }

    /// <summary>A teacher logs out, and the school keeps her waiting.</summary>
    private SchoolComputer LogOutSlowly()
    {
        var computer = BringIn("pupil-mia");
        computer.Tap("back");
        fixture.Services.Switches.Trouble = Trouble.Slow;
        foreach (var name in new[] { "menu", "Pebblecap.Login.LogOut", "Pebblecap.Yes" }) computer.Tap(name);
        return computer;
    }
}
