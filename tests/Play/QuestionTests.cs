using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Answers dialogs by taps and keys.</summary>
public sealed class QuestionTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public QuestionTests() => game.Load("Title");

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>
    /// With one button, Escape presses it and a tap outside does nothing. With two, both mean no. The close button always means no.
    /// </summary>
    [Theory]
    [InlineData(null, false, "Pebblecap.Ok", true)]
    [InlineData(null, false, "Escape", true)]
    [InlineData(null, false, "beside", null)]
    [InlineData(null, true, "close", false)]
    [InlineData("Pebblecap.Cancel", false, "Pebblecap.Ok", true)]
    [InlineData("Pebblecap.Cancel", false, "Pebblecap.Cancel", false)]
    [InlineData("Pebblecap.Cancel", true, "Escape", false)]
    [InlineData("Pebblecap.Cancel", false, "beside", false)]
    public void Question_answer_depends_on_how_it_is_closed(string? no, bool hasCross, string touched, bool? expected)
    {
        var answer = Ask(new Question("Languages.Title") { Title = "Battle.Check", No = no, HasCloseButton = hasCross });
        game.Wait(0.6);
        game.SavePicture($"question-{no is not null}-{hasCross}");
        if (touched == "Escape") game.Press(Key.Escape);
        else game.Tap(touched == "beside" ? new Vector2(30, 360) : game.Game.Input.Find(touched)!.Value);
        game.Wait(0.5);
        Assert.Equal(expected is { } given ? [given] : [], answer);
    }

    [Theory]
    [InlineData(null, "queen", "pawn")]
    [InlineData("robot")]
    public void Character_on_frame_takes_tap_without_closing_dialog(string? avatar, params string[] characters)
    {
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", Face = avatar, Characters = characters });
        game.Wait(1);
        game.SavePicture($"question-characters-{avatar}");
        foreach (var one in game.Game.Scenes.Active!.All<Question>().Single().GameObject.AllBelow<Element>()
            .Where(element => element is CharacterElement or AvatarButton).ToArray())
        {
            // The part above the frame.
            game.Tap(one.ScreenPosition - new Vector2(0, one.Height * 0.2f));
            game.Wait(0.5);
        }
        Assert.Empty(answer);
    }

    /// <summary>In Finnish "Log in" is longer than half of the row. The other button becomes narrower.</summary>
    [Fact]
    public void Question_buttons_resize_when_language_changes()
    {
        Ask(new Question("Languages.Title") { No = "login" });
        game.Wait(0.6);
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        game.Wait(0.2);
        Assert.All(game.Game.Scenes.All<Dialog<bool>>().Single().GameObject.AllBelow<Button>(),
            answer => Assert.True(answer.Width >= answer.MinWidth, $"{answer.Text} is written smaller than the others."));
    }

    [Fact]
    public void Question_ignores_yes_right_after_no()
    {
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" });
        game.Wait(0.6);
        var yes = game.Game.Input.Find("Pebblecap.Ok")!.Value;
        game.Tap("Pebblecap.Cancel");
        game.Tap(yes);
        game.Wait(0.5);
        Assert.Equal([false], answer);
    }

    /// <summary>A child that knows the question taps before it takes answers, and then at once again.</summary>
    [Fact]
    public void Question_takes_tap_that_follows_early_one()
    {
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" });
        game.Wait(0.35);
        for (var taps = 0; taps < 2; taps++)
        {
            Assert.Empty(answer);
            game.Tap("Pebblecap.Ok");
            game.Wait(0.3);
        }
        Assert.Equal([true], answer);
    }

    /// <summary>Each question opens where the answer to the previous one was tapped. An impatient finger taps that place again.</summary>
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    [InlineData(false, false, true)]
    public void Impatient_taps_answer_no_important_question(bool isDestructive, bool hasChoice, bool hasWork)
    {
        Ask(Create());
        game.Wait(1.1);
        var yes = game.Game.Input.Find("Pebblecap.Ok")!.Value;
        game.Tap(yes);
        var answer = Ask(Create());
        foreach (var (wait, expected) in new (double, bool[])[] { (0.3, []), (0.2, []), (0.1, []), (0.25, [true]) })
        {
            game.Wait(wait);
            game.SavePicture($"question-important-{wait}");
            game.Tap(yes);
            game.Wait(0.05);
            Assert.Equal(expected, answer);
        }

        Question Create() => new("Languages.Title")
        {
            No = "Pebblecap.Cancel",
            IsDestructive = isDestructive,
            Chosen = hasChoice ? new HashSet<string> { "mia" } : null,
            Work = hasWork ? _ => Task.CompletedTask : null,
        };
    }

    /// <summary>A grandparent opens everything with a double-click. The second click must not take the choice back.</summary>
    [Fact]
    public void Double_click_on_face_chooses_child()
    {
        var chosen = new HashSet<string>();
        Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", Profiles = [new("mia", "panda", "Mia")], Chosen = chosen });
        game.Wait(1);
        game.Tap("mia");
        game.Wait(0.2);
        game.Tap("mia");
        Assert.Equal(["mia"], chosen);
        game.Wait(0.6);
        game.Tap("mia");
        Assert.Empty(chosen);
    }

    [Fact]
    public void Keyboard_reaches_no_control_behind_question()
    {
        var answers = new List<bool>();
        var ask = new Button(icon: "cloud", name: "ask").At(Anchor.Middle);
        ask.Clicked += () => _ = game.Game.Scenes.PersistentScene.Services.Get<RoutineScope>().Run(async () =>
            answers.Add(await game.Game.Services.Get<Screens>().Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" })));
        game.Add(new Canvas("Behind", 20) { ask });
        game.Wait(1);
        for (var i = 0; i < 30 && game.Game.Input.Focus.Control != ask; i++) game.Press(Key.Tab);
        foreach (var wait in new[] { 0.2, 0.7 })
        {
            game.Press(Key.Enter);
            game.Wait(wait);
        }
        Assert.Single(game.Game.Services.Get<Screens>().Open);
        Assert.Empty(answers);
    }

    /// <summary>A parent without a mouse expects that Enter answers. What it deletes for good is never the first answer.</summary>
    [Theory]
    [InlineData(false, "Pebblecap.Ok")]
    [InlineData(true, "Pebblecap.Cancel")]
    public void Enter_shows_focus_on_golden_answer(bool isDestructive, string expected)
    {
        game.Press(Key.Tab);
        Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", IsDestructive = isDestructive, HasCloseButton = true });
        game.Wait(1.1);
        game.Press(Key.Enter);
        Assert.Equal(expected, game.Game.Input.Focus.Control?.GameObject.Name);
    }

    /// <summary>A pupil types a class code and Enter. No Tab or arrow key has shown the focus before.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("sound")]
    public void Enter_answers_question_without_Tab(string? tapped)
    {
        if (tapped is not null) game.Tap(tapped);
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" });
        game.Wait(0.6);
        game.Press(Key.Enter);
        game.Press(Key.Enter);
        game.Wait(0.5);
        Assert.Equal([true], answer);
    }

    /// <summary>An early Enter has no effect. The next one shows the golden answer, and another one presses it.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Enter_chooses_golden_answer_of_important_question(bool isDestructive, bool expected)
    {
        game.Press(Key.Tab);
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", IsDestructive = isDestructive, Work = _ => Task.CompletedTask });
        foreach (var wait in new[] { 0.6, 0.6, 0 })
        {
            game.Wait(wait);
            game.Press(Key.Enter);
        }
        game.Wait(0.5);
        Assert.Equal([expected], answer);
    }

    /// <summary>After the login, a parent clicks the face of the child and then uses Enter, which must not take the choice back.</summary>
    [Fact]
    public void Enter_confirms_clicked_face()
    {
        var chosen = new HashSet<string>();
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", Profiles = [new("mia", "panda", "Mia")], Chosen = chosen });
        game.Wait(0.6);
        game.Tap("mia");
        game.Wait(0.6);
        game.Press(Key.Enter);
        game.Press(Key.Enter);
        game.Wait(0.5);
        Assert.Equal([true], answer);
        Assert.Equal(["mia"], chosen);
    }

    /// <summary>A held key repeats. The repeats must not press the answer that the first press has only shown.</summary>
    [Fact]
    public void Held_Enter_answers_no_question()
    {
        game.Press(Key.Tab);
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" });
        game.Wait(0.6);
        for (var repeats = 0; repeats < 3; repeats++)
        {
            game.Game.Input.KeyDown(Key.Enter);
            game.Step();
        }
        game.Game.Input.KeyUp(Key.Enter);
        game.Wait(0.5);
        Assert.Empty(answer);
    }

    [Fact]
    public void Keyboard_focus_returns_when_question_is_closed()
    {
        game.Press(Key.Tab);
        game.Press(Key.Tab);
        var before = game.Game.Input.Focus.Control;
        Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel" });
        game.Wait(0.6);
        game.Press(Key.Tab);
        game.Press(Key.Enter);
        game.Wait(0.5);
        Assert.Equal(before, game.Game.Input.Focus.Control);
    }

    [Fact]
    public void Question_stays_open_until_work_of_its_answer_ends()
    {
        var isDone = false;
        var answer = Ask(new Question("Languages.Title") { No = "Pebblecap.Cancel", Work = token => Until(() => isDone, token).AsTask() });
        game.Wait(1.1);
        game.Tap("Pebblecap.Ok");
        game.Wait(2);
        game.SavePicture("question-waits");
        Assert.Empty(answer);
        // The question is hidden once it can't be answered any more.
        Assert.DoesNotContain(game.Game.Scenes.All<Label>(), label => label.Text.EndsWith('?'));
        isDone = true;
        game.Wait(0.5);
        Assert.Equal([true], answer);
    }

    [Fact]
    public void NameQuestion_accepts_only_valid_name_and_trims_it()
    {
        var answer = Ask(new NameQuestion("", []));
        game.Wait(0.6);
        game.Tap("save");
        game.Tap("name");
        game.Game.Input.Type("Mia ");
        game.Wait(0.6);
        game.SavePicture("question-text");
        game.Tap("save");
        game.Wait(0.5);
        Assert.Equal(["Mia"], answer);
    }

    /// <summary>A second line would overlap the frame of the field.</summary>
    [Fact]
    public void Reason_for_invalid_name_fits_one_line_in_all_languages()
    {
        Ask(new NameQuestion("", []));
        game.Wait(0.6);
        game.Game.Input.Type("Marie-Lou");
        var locales = game.Game.Services.Get<LocaleManager>();
        Assert.All(locales.AvailableLocales, locale =>
        {
            game.RunOnMainThread(() => locales.SetLocaleUI(locale));
            game.Wait(0.1);
            game.SavePicture($"question-name-{locale.CultureName}");
            Assert.Equal(1, game.Game.Scenes.All<NameField>().Single().GameObject.AllBelow<Label>().Single().LineCount);
        });
    }

    /// <summary>A short answer gets less width than a long one, so that the text need not shrink.</summary>
    [Fact]
    public void Question_buttons_are_wide_enough_for_long_answers()
    {
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("fr"));
        Ask(new Question("Languages.Title") { Yes = "Pebblecap.Profiles.Delete.Warn.DeleteAnyways", No = "Pebblecap.No", IsDestructive = true });
        game.Wait(0.6);
        game.SavePicture("question-long");
        var answers = game.Game.Scenes.All<Button>()
            .Where(button => button.Picture.StartsWith("answer", StringComparison.Ordinal) || button.Picture.Contains("answer-red")).ToArray();
        Assert.Equal(2, answers.Length);
        Assert.All(answers, answer => Assert.InRange(answer.Width, answer.MinWidth - 0.01, 520));
    }

    /// <summary>Opens the question. The list gets the answer as soon as there is one.</summary>
    private List<T> Ask<T>(Sheet<T> question)
    {
        var answers = new List<T>();
        game.RunOnMainThread(() => _ = Wait());
        return answers;

        async Task Wait() => answers.Add(await game.Game.Services.Get<Screens>().Ask(question));
    }
}
