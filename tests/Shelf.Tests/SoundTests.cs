/*
 * Checks which sounds the audio components and `BlockSounds` start, by comparing
 * `game.PlayedSoundNames` with the expected names in their order. xUnit makes a new instance for
 * each test, so each has its own `TestGame` with an `AudioSystem` bound. `Dispose` ends with a
 * check for failures, so a test that provokes an error on purpose takes it with `TakeSingleError`
 * first.
 */
namespace Pawnhollow.Tests;

public sealed class SoundTests : IDisposable
{
    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void AudioTrigger_ignores_first_calls_then_plays_events()
    {
        // The name `door` is given twice, and the expected list ends with `door`, not `bell`: the
        // later pair counts.
        game.RunOnMainThread(() => game.Game.Scenes.PersistentScene.Services.Bind(new AudioContext(("door", "bell"), ("door", "door"))));
        var trigger = game.Add(new AudioTrigger { AudioEvent = new("gate"), AudioEventName = "door", IgnoreTriggerCount = 2 });
        game.RunOnMainThread(() => trigger.Trigger());
        // Calls with and without a name use up the same count of 2, so both of these stay silent.
        // After that, the call without a name plays `AudioEvent`.
        game.RunOnMainThread(() => trigger.Trigger("door"));
        Assert.Empty(game.PlayedSoundNames);
        game.RunOnMainThread(() => trigger.Trigger());
        game.RunOnMainThread(() => trigger.Trigger("door"));
        Assert.Equal(["gate", "door"], game.PlayedSoundNames);
        // Names are case-sensitive: `door` was found, `Door` is an error.
        game.RunOnMainThread(() => trigger.Trigger("Door"));
        Assert.Contains("The sound event Door was not found", game.TakeSingleError());
    }

    [Fact]
    public void ViewAudioTrigger_plays_on_change_but_not_at_start()
    {
        var view = new View { InvisibleOnStart = true };
        game.Add(new GameObject("Menu", new ViewAudioTrigger { OnVisible = new("open"), OnInvisible = new("close") }, new AudioTrigger(), view));
        game.Step(2);
        Assert.Empty(game.PlayedSoundNames);
        game.RunOnMainThread(() => view.AnimateVisible(true));
        game.RunOnMainThread(() => view.AnimateVisible(false));
        Assert.Equal(["open", "close"], game.PlayedSoundNames);
    }

    [Fact]
    public void ViewAudioHandler_plays_each_time_visibility_is_set()
    {
        var view = new View { InvisibleOnStart = true };
        game.Add(new GameObject("Menu", new ViewAudioHandler { VisibleAudio = Sound.Silence("open"), InvisibleAudio = Sound.Silence("close") }, view));
        game.Step(2);
        // The second `true` changes nothing, but the handler has to play again, while
        // `ViewAudioTrigger` is tested on real changes.
        foreach (var visible in new[] { true, true, false })
        {
            game.RunOnMainThread(() => view.SetVisible(visible));
            game.Step(2);
        }
        Assert.Equal(["open", "open", "close"], game.PlayedSoundNames);
    }

    [Fact]
    public void BlockSounds_plays_sound_of_block_number()
    {
        Assert.Equal((54, "Sounds/block_10_reaction_06"), (BlockSounds.Reactions.Values.Sum(voices => voices.Length), BlockSounds.Reactions[10][^1]));
        // Only the voices of block 5 get content, so block 3 below has to end in an error.
        foreach (var voice in BlockSounds.Reactions[5]) game.Game.Content.Add(voice, Sound.Silence(voice));
        var blocks = game.Add(new BlockSounds { TogetherSound = Sound.Silence("together") });
        game.RunOnMainThread(blocks.PlaySound);
        Assert.Equal(["together"], game.PlayedSoundNames);
        game.RunOnMainThread(() => blocks.PlaySound(5, default));
        // Block 5 can answer with one of several voices, so only the common start of their names
        // is compared.
        Assert.StartsWith("Sounds/block_05_reaction_0", game.PlayedSoundNames.Last());
        game.RunOnMainThread(() => blocks.PlaySound(3, default));
        Assert.EndsWith(" : does not exist", game.TakeSingleError());
    }
}
