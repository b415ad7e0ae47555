using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Assigns skins to a team by the letters of its pieces.</summary>
public sealed class SkinTests : IDisposable
{
    private static readonly ChessTeamSkinner Team = new(new Dictionary<string, PieceSkin>
    {
        ["p"] = new() { Outfit = "pirate" },
        ["r"] = new() { Colours = "night", ShowLimbs = false },
    })
    { PawnUp = new() { Outfit = "gardener" } };

    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("p", false, "pirate", null)]
    [InlineData("P", true, "gardener", null)]
    [InlineData("r", true, null, "night")]
    [InlineData("x", false, "stargazer", null)]
    public void Team_skin_is_chosen_by_letter_of_piece(string letter, bool up, string? outfit, string? colours)
    {
        var puppet = new Puppet("pieces/pawn") { Outfit = "stargazer" };
        var piece = game.Add(new GameObject("Pawn") { new GameObject("Body", puppet, new BoardPieceSkinner()) });
        game.RunOnMainThread(() => Team.SkinPiece(piece, letter, up));
        Assert.Equal((outfit, colours), (puppet.Outfit, puppet.Colours));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Team_skin_is_found_by_object_name()
    {
        var puppet = new Puppet("pieces/rook");
        var skinner = new BoardPieceSkinner();
        game.Add(new GameObject("white rook", puppet, skinner));
        game.RunOnMainThread(() => Team.Skin(skinner));
        Assert.Equal("night", puppet.Colours);
    }

    [Fact]
    public void GetSkin_returns_null_for_uppercase_letter() => Assert.Null(Team.GetSkin("P"));

    [Fact]
    public void Limbs_stay_hidden_until_skin_with_limbs_is_applied()
    {
        game.Add(new Camera { Size = 0.8f });
        var skinner = new BoardPieceSkinner();
        game.Add(new GameObject("Rook", new Puppet("pieces/rook"), skinner) { Position = new(0, -0.7f) });
        var whole = Drawn(new PieceSkin());
        Assert.InRange(Drawn(new PieceSkin { ShowLimbs = false }), whole / 2, whole * 0.98);
        Assert.Equal(whole, Drawn(new PieceSkin()));

        int Drawn(PieceSkin skin)
        {
            game.RunOnMainThread(() => skinner.ApplySkin(skin));
            game.Step();
            using var look = game.TakeSnapshot();
            var count = 0;
            for (var y = 0; y < 720; y += 2)
            {
                for (var x = 0; x < 1280; x += 2) count += look[x, y].Red > 0 ? 1 : 0;
            }
            return count;
        }
    }
}
