using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Somebody who can read and looks after the children of this device, at the title, by taps and typing.</summary>
public sealed class ParentDriver(TestGame game)
{
    public IProfileManager Children => game.Game.Services.Get<IProfileManager>();

    public Screens Screens => game.Game.Services.Get<Screens>();

    /// <summary>Lets a child play by its face, as its brothers and sisters do.</summary>
    public void LetPlay(IProfile child)
    {
        Touch("who plays");
        game.Tap($"child {child.Id}");
        game.WaitForExternal(() => child.Equals(Children.Current) && Screens.Open.Count == 0 && game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
        game.Wait(0.5);
    }

    /// <summary>From the title through the gate to the page with all children.</summary>
    public void ComeIn()
    {
        Touch("who plays");
        Touch("settings");
        foreach (var digit in ReadGate()) game.Tap($"{digit}");
        game.Until(() => Screens.Open[^1] is ParentSettingsSheet);
        game.Wait(0.6);
    }

    /// <summary>The digits that the gate shows as words.</summary>
    public int[] ReadGate()
    {
        var texts = game.Game.Services.Get<Texts>();
        var words = Enumerable.Range(0, 10).Select(digit => texts.Get($"Numbers.{digit}")).ToList();
        return [.. Screens.Open[^1].GameObject.AllBelow<Label>().Select(label => words.IndexOf(label.Text)).Where(digit => digit >= 0)];
    }

    public IProfile Add(string name)
    {
        Touch("new child");
        Write(name);
        return Children.Last();
    }

    /// <summary>Writes into the field that has the keyboard, in place of what is there, and saves that.</summary>
    public void Write(string text)
    {
        game.Game.Input.Type(text);
        game.Step();
        Touch("save");
    }

    /// <summary>Back to the title, from wherever one is.</summary>
    public void Leave()
    {
        while (Screens.Open.Count > 0)
        {
            game.Press(Key.Escape);
            game.Wait(0.7);
        }
    }

    /// <summary>Taps something and waits for what comes of it.</summary>
    public void Touch(string name)
    {
        game.Tap(name);
        game.Wait(0.7);
    }
}
