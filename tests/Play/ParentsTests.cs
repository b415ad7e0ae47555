using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

public sealed class ParentsTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Look()
    {
        game.Load("Title");
        game.Do(() => { foreach (var n in new[] {"Oskar", "Liv", "Maximiliane Theodora"}) game.Game.Services.Get<ChildCare>().Add(n); });
        game.Wait(2);
        game.Tap("who plays");
        game.Wait(1);
        game.Save("c-drawer");
        game.Tap("choose face");
        game.Wait(1);
        game.Save("c-drawer-faces");
        game.Tap("robot");
        game.Wait(1.5);
        game.Save("c-drawer-2");
        OpenGate();
        game.Save("c-board");
        var child = game.Game.Services.Get<IProfileManager>().Last();
        game.Tap($"child {child.Id}");
        game.Wait(0.5);
        game.Save("c-child");
        game.Tap("language"); game.Wait(0.5); game.Save("c-language"); game.Tap("fr"); game.Wait(0.5);
        game.Tap("help"); game.Wait(0.5);
        game.Save("c-child-2");
        game.Tap("name"); game.Wait(0.8); game.Save("c-name"); 
        game.Press(Key.Escape); game.Wait(0.8);
        game.Tap("reset-progress"); game.Wait(0.8); game.Save("c-reset"); 
        game.Press(Key.Escape); game.Wait(0.8);
        game.Tap("delete-child"); game.Wait(0.8); game.Save("c-delete"); 
        game.Press(Key.Escape); game.Wait(0.8);
        game.Tap("account"); game.Wait(0.8); game.Save("c-account"); 
        game.ExpectNoFailures();
    }

    private void OpenGate()
    {
        game.Tap("settings");
        game.Wait(1);
        var gate = game.Game.Services.Get<Screens>().Open.OfType<NumberWordsGate>().Single();
        string[] words = ["zero", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine"];
        foreach (var label in gate.Thing.AllBelow<Label>().Where(label => words.Contains(label.Text)).ToArray())
            game.Tap($"{Array.IndexOf(words, label.Text)}");
        game.Wait(0.1); game.Save("c-gate");
        game.Wait(3);
    }
}
