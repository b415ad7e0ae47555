using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Acts as a parent who manages the profiles of this device, from the title, by taps and typing.</summary>
public sealed class ParentDriver(TestGame game)
{
    public IProfileManager Children => game.Game.Services.Get<IProfileManager>();

    public Screens Screens => game.Game.Services.Get<Screens>();

    /// <summary>Switches to a profile by its avatar, as siblings do.</summary>
    public void SelectProfile(IProfile child)
    {
        Tap("who plays");
        game.Tap($"child {child.Id}");
        game.WaitForExternal(() => child.Equals(Children.Current) && Screens.Open.Count == 0
            && game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
        game.Wait(0.5);
    }

    /// <summary>Opens the parents' settings from the title, through the parental gate.</summary>
    public void OpenSettings()
    {
        Tap("who plays");
        Tap("settings");
        PassGate();
    }

    /// <summary>Answers the parental gate and waits for the settings.</summary>
    public void PassGate()
    {
        foreach (var digit in ReadGate()) game.Tap($"{digit}");
        game.Until(() => Screens.Open[^1] is ParentSettingsSheet);
        game.Wait(0.6);
    }

    /// <summary>Returns the digits that a <see cref="NumberWordsGate"/> shows as words.</summary>
    public int[] ReadGate()
    {
        var texts = game.Game.Services.Get<Texts>();
        var words = Enumerable.Range(0, 10).Select(digit => texts.Get($"Numbers.{digit}")).ToList();
        return [.. Screens.Open[^1].GameObject.AllBelow<Label>().Select(label => words.IndexOf(label.Text)).Where(digit => digit >= 0)];
    }

    public IProfile Add(string name)
    {
        Tap("new child");
        EnterText(name);
        return Children.Last();
    }

    /// <summary>Replaces the text in the focused field and saves it.</summary>
    public void EnterText(string text)
    {
        game.Game.Input.Type(text);
        game.Step();
        Tap("save");
    }

    /// <summary>Closes all sheets, back to the title.</summary>
    public void CloseSheets()
    {
        while (Screens.Open.Count > 0)
        {
            game.Press(Key.Escape);
            game.Wait(0.7);
        }
    }

    /// <summary>Taps a control and waits for its effect. The answers of an important question appear after a second.</summary>
    public void Tap(string name)
    {
        game.Tap(name);
        game.Wait(1.1);
    }
}
