using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class BoardGalleryTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Everybody_shows_every_mood_in_every_outfit_on_both_sides()
    {
        game.Load(nameof(PieceGallery));
        foreach (var outfit in (string[])["own", "gardener", "pirate", "stargazer"])
        {
            game.Wait(1.3);
            game.Save($"pieces-{outfit}");
            game.Tap("side");
            game.Wait(0.1);
            game.Save($"pieces-{outfit}-night");
            game.Tap("side");
            game.Tap("outfit");
        }
        game.Tap("people");
        game.Wait(1.3);
        game.Save("pieces-people");
        game.ExpectNoFailures();
    }

    [Fact]
    public void Every_ground_joins_in_all_ways()
    {
        game.Load(nameof(GroundGallery));
        foreach (var place in Grounds.Places)
        {
            foreach (var edge in Enum.GetValues<BoardEdge>())
            {
                game.Wait(0.3);
                game.Save($"ground-{place}-{edge.ToString().ToLowerInvariant()}");
                game.Tap("edge");
                game.Wait(0.1);
            }
            game.Tap("place");
            game.Wait(0.1);
        }
        game.ExpectNoFailures();
    }
}
