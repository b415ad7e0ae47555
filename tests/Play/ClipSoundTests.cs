using System.Text.Json;

namespace Pawnhollow.Tests;

public sealed class ClipSoundTests
{
    private static readonly string Assets = Path.Combine(AppContext.BaseDirectory, "assets");

    [Fact]
    public void Every_sound_named_in_animation_clips_ships()
    {
        var shipped = Directory.GetFiles(Path.Combine(Assets, "sounds/effects")).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var written = Directory.GetFiles(Path.Combine(Assets, "art"), "clips.json", SearchOption.AllDirectories)
            .SelectMany(file => SoundsIn(JsonDocument.Parse(File.ReadAllText(file)).RootElement)).Distinct().ToList();
        Assert.Contains("door", written);
        // A name may stand for numbered variants that alternate. The sound of a step depends on the ground.
        Assert.DoesNotContain(written, name => name != "step" && !shipped.Contains(name) && !shipped.Contains(name + "-1"));
    }

    private static IEnumerable<string> SoundsIn(JsonElement element) => element.ValueKind != JsonValueKind.Object ? []
        : element.EnumerateObject().SelectMany(member => member.Name == "sounds"
            ? member.Value.EnumerateObject().Select(sound => sound.Value.GetString()!.Split(' ')[0])
            : SoundsIn(member.Value));
}
