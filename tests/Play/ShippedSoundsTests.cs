using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class ShippedSoundsTests
{
    [Fact]
    public void Sound_length_equals_that_of_decoder_for_shipped_sounds()
    {
        using var game = new TestGame(AllContent.Install);
        var folder = Path.Combine(game.Game.Settings.AssetsFolder, "sounds");
        var files = Directory.GetFiles(folder, "*.ogg", SearchOption.AllDirectories);
        Assert.True(files.Length > 100);
        foreach (var name in files.Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')))
        {
            var sound = game.Game.Sounds.Find(name)!;
            using var reader = sound.Read();
            Assert.Equal((name, reader.FrameCount / (double)reader.Rate), (name, sound.Length));
        }
        game.ExpectNoFailures();
    }
}
