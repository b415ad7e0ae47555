using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Pawnhollow.Family;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A parent finds the learning path on the page of a child, and opens the game in which it begins.</summary>
public sealed class LearningPathTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Learning_path_opens_other_game_with_profile_link(int width, int height)
    {
        using var device = new FamilyTestDevice(fixture.Services, shape: new SKSizeI(width, height));
        device.LogIn("Eva Lind");
        // Any existing program will do, because it is not started.
        Directory.CreateDirectory(device.Accounts);
        // The path has backslashes on Windows, which JSON must escape.
        var program = JsonSerializer.Serialize(Environment.ProcessPath);
        File.WriteAllText(Path.Combine(device.Accounts, FamilyPrograms.FileName), $$$"""{"letterbrook":{"program":{{{program}}}}}""");
        var started = new List<ProcessStartInfo>();
        device.Services.Get<FamilyPrograms>().Starter = start =>
        {
            started.Add(start);
            return true;
        };
        var child = device.Children.First();
        device.SelectProfile(child.Id);
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap($"child {child.Id}");
        device.Tap("learning-path");
        device.Game.SavePicture($"path/{width}-1");
        LearningPathIconAnimator[] icons = [.. device.Game.Game.Scenes.All<LearningPathIconAnimator>()];
        var picture = icons[1].GameObject.FindBelow<Image>()!.GameObject;
        device.Game.Until(() => picture.Scale.X > 0.7f);
        device.Game.SavePicture($"path/{width}-2");
        Assert.False(IsRingAtFullSize());
        device.Game.Wait(3);
        device.Game.SavePicture($"path/{width}-3");
        Assert.True(IsRingAtFullSize());
        device.Tap("LearningPath.Go");
        Assert.Equal([$"letterbrook://?referrerApp=com.pawnhollow.game&referrerProfile={child.Id}&openLearningPath=true&userId={device.Login.CurrentUserId}"],
            Assert.Single(started).ArgumentList);
        device.Tap("LearningPath.Later");
        device.WaitFor("learning-path");
        device.Game.ExpectNoFailures();

        // The green ring must grow with the icon, or it would float above a small one. Looks to the upper right, where the ring begins.
        bool IsRingAtFullSize()
        {
            var unit = Vector2.Distance(icons[0].ScreenPosition, icons[1].ScreenPosition) / LearningPathIconAnimator.Apart;
            var place = icons[1].ScreenPosition + icons[1].Width / 2 * unit * Vector2.Normalize(new(1, -1));
            using var snapshot = device.Game.Game.Display.Snapshot();
            return snapshot[(int)place.X, (int)place.Y] == new SKColor(0x86, 0xb0, 0x5a);
        }
    }
}
