using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class HelperTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Random_Shuffle_and_Take_return_each_item_once()
    {
        List<int> numbers = [1, 2, 3, 4, 5];
        var shuffled = game.Game.Random.Shuffle(numbers).ToList();
        Assert.NotEqual(numbers, shuffled);
        Assert.Equal(numbers, shuffled.Order());
        Assert.Equal(numbers, Enumerable.Range(0, 5).Select(_ => game.Game.Random.Take(shuffled)).Order());
        Assert.Throws<ArgumentException>(() => game.Game.Random.Take(shuffled));
    }

    [Fact]
    public void DrawnBounds_include_only_active_children()
    {
        var gameObject = game.Add(new GameObject("Island")
        {
            new GameObject("Left", new Square()) { Position = new(0, 0) }, new GameObject("Right", new Square()) { Position = new(4, 0) },
            new GameObject("Asleep", new Square()) { Position = new(0, 9), Active = false },
        });
        game.Step();
        Assert.Equal(new(-1, -1, 5, 1), gameObject.DrawnBounds());
        Assert.Equal(new(-1, -1, 1, 1), gameObject.DrawnBounds(gameObject.Children[1]));
        Assert.Equal(["Left", "Right", "Asleep"], gameObject.Descendants().Select(child => child.Name));
        game.RunOnMainThread(gameObject.ClearChildren);
        Assert.Empty(gameObject.Children);
    }

    private sealed class Square : Visual
    {
        public override SkiaSharp.SKRect Bounds => new(-80, -80, 80, 80);

        protected override void Draw(SkiaSharp.SKCanvas canvas)
        {
        }
    }
}
