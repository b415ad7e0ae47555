using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Animations of the hand, as seen by the code that controls it.</summary>
public sealed class TutoHandTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly TutoHand hand = new();
    private readonly Sprite sprite = new("markers/hand");

    public TutoHandTests() => game.Add(new GameObject("Hand", sprite, hand));

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Click_animation_has_three_poses_and_ends_in_idle_pose()
    {
        var poses = new List<string>();
        var tap = game.Begin(() => hand.Click());
        while (!tap.IsCompleted)
        {
            game.Step();
            if (poses.LastOrDefault() != Pose()) poses.Add(Pose());
        }
        Assert.Equal(["markers/hand", "markers/hand-up", "markers/hand-down", "markers/hand"], poses);
    }

    [Fact]
    public void Newest_scale_animation_of_hand_wins()
    {
        var old = game.Begin(() => hand.Scale(5, 2));
        game.Wait(0.2);
        game.RunToEnd(() => hand.Scale(2, 0.2, from: 1));
        Assert.True(old.IsCompletedSuccessfully);
        game.Wait(3);
        Assert.Equal(new Vector2(2), hand.GameObject.Scale);
    }

    private string Pose() => new[] { "markers/hand", "markers/hand-up", "markers/hand-down" }
        .Single(name => game.Game.Content.Get<Picture>(name) == sprite.Picture);
}
