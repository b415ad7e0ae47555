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
    public void ATriggerPlaysEventsAndNamesButLeavesOutTheFirst()
    {
        game.Do(() => game.Game.Scenes.Home.Services.Bind(new AudioContext(("door", "bell"), ("door", "door"))));
        var trigger = game.Add(new AudioTrigger { AudioEvent = new("gate"), AudioEventName = "door", IgnoreTriggerCount = 2 });
        game.Do(() => trigger.Trigger());
        game.Do(() => trigger.Trigger("door"));
        Assert.Empty(game.Heard);
        game.Do(() => trigger.Trigger());
        game.Do(() => trigger.Trigger("door"));
        Assert.Equal(["gate", "door"], game.Heard);
        game.Do(() => trigger.Trigger("Door"));
        Assert.Contains("The sound event Door was not found", game.TakeFailure());
    }

    [Fact]
    public void AViewIsHeardWhenItComesAndGoesButNotAtTheStart()
    {
        var view = new View { InvisibleOnStart = true };
        game.Add(new Thing("Menu", new ViewAudioTrigger { OnVisible = new("open"), OnInvisible = new("close") }, new AudioTrigger(), view));
        game.Step(2);
        Assert.Empty(game.Heard);
        game.Do(() => view.AnimateVisible(true));
        game.Do(() => view.AnimateVisible(false));
        Assert.Equal(["open", "close"], game.Heard);
    }

    [Fact]
    public void AViewIsHeardEachTimeItIsToldToComeOrToGo()
    {
        var view = new View { InvisibleOnStart = true };
        game.Add(new Thing("Menu", new ViewAudioHandler { VisibleAudio = Sound.Silence("open"), InvisibleAudio = Sound.Silence("close") }, view));
        game.Step(2);
        foreach (var visible in new[] { true, true, false })
        {
            game.Do(() => view.SetVisible(visible));
            game.Step(2);
        }
        Assert.Equal(["open", "open", "close"], game.Heard);
    }

    [Fact]
    public void ABlockHasAVoiceOfItsNumber()
    {
        Assert.Equal((54, "Sounds/block_10_reaction_06"), (BlockSounds.Reactions.Values.Sum(voices => voices.Length), BlockSounds.Reactions[10][^1]));
        foreach (var voice in BlockSounds.Reactions[5]) game.Game.Content.Add(voice, Sound.Silence(voice));
        var blocks = game.Add(new BlockSounds { TogetherSound = Sound.Silence("together") });
        game.Do(blocks.PlaySound);
        Assert.Equal(["together"], game.Heard);
        game.Do(() => blocks.PlaySound(5, default));
        Assert.StartsWith("Sounds/block_05_reaction_0", game.Heard.Last());
        game.Do(() => blocks.PlaySound(3, default));
        Assert.EndsWith(" : does not exist", game.TakeFailure());
    }
}
