namespace Pawnhollow.Tests;

/// <summary>
/// Plays the shipped clips on the shipped puppets. The expected positions were measured in the tool with which the clips were made.
/// </summary>
public sealed class ClipTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("king", "special", 0.9, "hand-left", 26.58, 144.84)]
    [InlineData("knight", "walk", 0.41, "head", 108.21, 63.01)]
    [InlineData("rook", "stomp", 0.3, "hat", 91.78, 84.94)]
    [InlineData("queen", "check", 4.1, "arm-right", 111.84, 153.33)]
    [InlineData("bishop", "threaten", 1.5, "staff", 181, 238)]
    [InlineData("pawn", "happy", 3, "sprig", 94.57, 59.92)]
    [InlineData("knight", "afraid", 1.2, "foot-left", 79.04, 227.23)]
    [InlineData("pawn", "checkmate", 6.5, "sad-eyes", 104.5, 152.62)]
    public void Shipped_clip_moves_puppet_part_to_measured_position(string kind, string clip, double time, string part, float x, float y)
    {
        var (puppet, animator) = Add(kind);
        game.RunOnMainThread(() => _ = animator.Play(clip));
        game.Step(1, 0);
        for (var left = time; left > 0; left -= 0.07) game.Step(1, Math.Min(left, 0.07));
        var place = puppet.GetPinPosition(part) * 80 / 0.45f;
        Assert.Equal(x, 100 + place.X, 0.02f);
        Assert.Equal(y, 240 - place.Y, 0.02f);
        game.ExpectNoFailures();
    }

    /// <summary>Some pieces hop from cell to cell, others make one longer jump. The move ends soon after the last landing.</summary>
    [Theory]
    [InlineData("king", 3, 1.43, new[] { 0.014, 0.222, 0.333, 0.528, 0.667 })]
    [InlineData("knight", 2, 1.116, new[] { 0, 0.173, 0.481, 0.893, 1 })]
    [InlineData("rook", 1, 0.952, new[] { 0, 0.265, 0.718, 1, 1 })]
    [InlineData("queen", 3, 1.197, new[] { 0, 0.084, 0.352, 0.786, 0.999 })]
    public void Travel_reports_progress_of_hops_and_jumps(string kind, int squares, double seconds, double[] shares)
    {
        var (_, animator) = Add(kind);
        var share = -1f;
        bool? arrived = null;
        game.RunOnMainThread(() => _ = Walk());
        game.Step(1, 0);
        var clock = 0.0;
        foreach (var (time, expected) in new[] { 0.2, 0.35, 0.5, 0.7, 0.9 }.Zip(shares))
        {
            for (; clock < time - 1e-6; clock += 0.05) game.Step(1, 0.05);
            Assert.Equal(expected, share, 0.002);
        }
        for (; arrived is null; clock += 0.001) game.Step(1, 0.001);
        Assert.Equal(seconds, clock, 0.003);
        Assert.Equal(1, share);
        Assert.True(arrived);

        async Task Walk() => arrived = await animator.Travel("walk", squares, now => share = now);
    }

    [Fact]
    public void Travel_takes_two_seconds_at_most_unless_hops_get_too_fast()
    {
        Assert.Equal(2, Walk("king", 7), 0.03);
        Assert.Equal(2, Walk("queen", 12), 0.03);
        Assert.InRange(Walk("king", 20), 20 * 0.2, 20 * 0.21);

        double Walk(string kind, int squares)
        {
            var (puppet, animator) = Add(kind);
            var start = game.Game.Clock.Time;
            game.RunToEnd(() => animator.Travel("walk", squares, _ => { }));
            game.RunOnMainThread(puppet.GameObject.DestroyNow);
            return game.Game.Clock.Time - start;
        }
    }

    private (Puppet Puppet, Animator Animator) Add(string kind)
    {
        var (puppet, animator) = (new Puppet("pieces/" + kind), new Animator());
        game.Add(new GameObject(kind, puppet, animator));
        game.Step(1, 0);
        return (puppet, animator);
    }
}
