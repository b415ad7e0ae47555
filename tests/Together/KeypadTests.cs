/*
 * Types the year 1980 into the YearOfBirthGate, once with the main digit keys and once with the
 * keypad, and expects a yes. Press sends SDL events through an InputReader, so the way from
 * scancode to digit is tested too.
 */
using Pawnhollow.Content;
using Pawnhollow.Desktop;
using Pawnhollow.Framework;
using SDL;

namespace Pawnhollow.Tests;

public sealed class KeypadTests
{
    [Theory]
    [InlineData(SDL_Scancode.SDL_SCANCODE_1, SDL_Scancode.SDL_SCANCODE_9, SDL_Scancode.SDL_SCANCODE_8, SDL_Scancode.SDL_SCANCODE_0)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_KP_1, SDL_Scancode.SDL_SCANCODE_KP_9, SDL_Scancode.SDL_SCANCODE_KP_8, SDL_Scancode.SDL_SCANCODE_KP_0)]
    public async Task YearOfBirthGate_accepts_main_keys_and_numeric_keypad(params SDL_Scancode[] year)
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("Title");
        // The question stays open while the keys are pressed, so its task is kept and awaited only
        // once it is completed.
        var answer = game.Begin(() => game.Game.Services.Get<Screens>().Ask(new YearOfBirthGate()));
        game.Wait(1);
        foreach (var key in year) Press(game, key);
        game.Until(() => answer.IsCompleted);
        Assert.True(await (Task<bool>)answer);
        game.ExpectNoFailures();
    }

    private static unsafe void Press(TestGame game, SDL_Scancode key)
    {
        var reader = new InputReader(null, game.Game.Input);
        foreach (var type in new[] { SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_EventType.SDL_EVENT_KEY_UP })
        {
            // A step after each event lets the game see the key down before it comes up.
            reader.Read(new SDL_Event { key = new SDL_KeyboardEvent { type = type, scancode = key } });
            game.Step();
        }
    }
}
