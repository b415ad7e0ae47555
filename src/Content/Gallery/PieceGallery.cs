using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>Everybody in every mood, each row a character. The buttons change their clothes and their side.</summary>
public sealed class PieceGallery : SceneTemplate
{
    private const float RowHeight = 1.46f;
    private const float ColumnWidth = 1.55f;

    private static readonly string[] Rows = [.. ChessPieces.Kinds.Values.Select(kind => "pieces/" + kind)];
    private static readonly string[] People = ["people/rabbit", "people/villain", "people/seller"];
    private static readonly Mood[] Moods = Enum.GetValues<Mood>();
    private static readonly string?[] Outfits = [null, "gardener", "pirate", "stargazer"];

    private static readonly SKColor Day = new(0xf9, 0xdf, 0xae);
    private static readonly SKColor Night = new(0xd9, 0xcf, 0xe6);

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Figures.Load(Rows.SelectMany(drawing => new[] { drawing, drawing + "@night" }).Concat(People));

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = Day;
        scene.Add(new Thing("Camera", new Camera()));
        var (pieces, people) = (Stand("Pieces", Rows), Stand("People", People));
        people.Active = false;
        scene.Add(pieces);
        scene.Add(people);
        var skin = new PieceSkin();
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "swap", name: "outfit", clicked: () => Wear(skin with { Outfit = Outfits[(Array.IndexOf(Outfits, skin.Outfit) + 1) % Outfits.Length] }))
                .At(Anchor.TopRight, 28, 28),
            new Button(icon: "star", name: "side", clicked: () => Wear(skin with { Colours = skin.Colours is null ? "night" : null })).At(Anchor.TopRight, 28, 128),
            new Button(icon: "friend", name: "people", clicked: () => (people.Active, pieces.Active) = (pieces.Active, people.Active)).At(Anchor.TopRight, 28, 228),
        });

        void Wear(PieceSkin next)
        {
            skin = next;
            scene.Game.Display.Background = next.Colours is null ? Day : Night;
            foreach (var skinner in scene.All<BoardPieceSkinner>(true)) skinner.ApplySkin(next);
        }
    }

    private static Thing Stand(string name, string[] drawings)
    {
        var all = new Thing(name);
        for (var row = 0; row < drawings.Length; row++)
        {
            for (var column = 0; column < Moods.Length; column++)
            {
                var piece = new Thing($"{drawings[row]} {Moods[column]}")
                {
                    Standing.Puppet(drawings[row], null, ChessPieceAnimator.States(), new ChessPieceAnimator { Mood = Moods[column] }, new BoardPieceSkinner()),
                };
                piece.Position = new Vector2((column - 3.4f) * ColumnWidth, ((drawings.Length - 1) / 2f - row) * RowHeight - 0.3f);
                all.Add(piece);
            }
        }
        return all;
    }
}
