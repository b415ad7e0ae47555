using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// Shows every character in every mood, one per row, with its special clips at the end. Buttons switch outfit, side and group: pieces,
/// people, creatures.
/// </summary>
public sealed class PieceGallery : SceneTemplate
{
    private const float Height = 8.76f;
    private const float ColumnWidth = 1.55f;

    private static readonly string[] Pieces = [.. ChessPieces.Kinds.Values.Select(kind => "pieces/" + kind)];

    /// <summary>Characters with the clips that only they have.</summary>
    private static readonly Dictionary<string, string> People = new()
    {
        ["people/rabbit"] = "leap hide look-back hug healed ears",
        ["people/villain"] = "enter stamp sulk give-in",
        ["people/seller"] = "greet show take no sleep",
    };

    private static readonly Dictionary<string, string> Creatures = new()
    {
        ["beach/octopus"] = "happy asleep wave-left-1 wave-right-2 wave-left-3 wave-right-4",
        ["beach/crab"] = "walk pinch crown hop",
        ["beach/urchin"] = "giggle bow hidden rise boo",
        ["beach/jellyfish"] = "duck bounce",
        ["beach/lighthouse"] = "horn out",
        ["meadow/snail"] = "walk hide peep",
        ["meadow/bee"] = "walk dance",
        ["meadow/mole"] = "bow hidden boo giggle",
        ["castle/mouse"] = "walk squeak",
        ["castle/ghost"] = "walk boo vanish",
        ["castle/guard"] = "walk shut look salute",
        ["snow/penguin"] = "walk slide",
        ["snow/snowman"] = "bow hidden boo giggle",
        ["snow/seal"] = "duck bounce",
    };

    private static readonly SKColor Day = new(0xf9, 0xdf, 0xae);
    private static readonly SKColor Night = new(0xd9, 0xcf, 0xe6);

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.PuppetRigs.Load(Pieces.SelectMany(drawing => new[] { drawing, drawing + "@night" }).Concat(People.Keys).Concat(Creatures.Keys));

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = Day;
        scene.Add(new GameObject("Camera", new Camera()));
        GameObject[] pages =
        [
            Page("Pieces", Pieces.Select(piece => Row(piece, "walk attack stomp special angry caught appear"))),
            Page("People", People.Select(one => Row(one.Key, one.Value))),
            .. Creatures.Chunk(7).Select(some => Page("Creatures", some.Select(one => Creature(one.Key, one.Value)))),
        ];
        foreach (var page in pages)
        {
            page.Active = page == pages[0];
            scene.Add(page);
        }
        string?[] outfits = [.. scene.Game.Content.All<Item>().OfType<Outfit>().Select(outfit => outfit.Skin)];
        var skin = new PieceSkin();
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "swap", name: "outfit", clicked: () => Wear(skin with { Outfit = After(outfits, skin.Outfit) }))
                .At(Anchor.TopRight, 28, 28),
            new Button(icon: "star", name: "side", clicked: () => Wear(skin with { Colours = skin.Colours is null ? "night" : null }))
                .At(Anchor.TopRight, 28, 128),
            new Button(icon: "friend", name: "others", clicked: Turn).At(Anchor.TopRight, 28, 228),
        });

        void Wear(PieceSkin next)
        {
            skin = next;
            scene.Game.Display.Background = next.Colours is null ? Day : Night;
            foreach (var skinner in scene.All<BoardPieceSkinner>(includeInactive: true)) skinner.ApplySkin(next);
        }

        void Turn()
        {
            var shown = Array.Find(pages, page => page.Active)!;
            (After(pages, shown).Active, shown.Active) = (true, false);
        }
    }

    private static T After<T>(T[] all, T one) => all[(Array.IndexOf(all, one) + 1) % all.Length];

    private static GameObject Page(string name, IEnumerable<IEnumerable<GameObject>> rows)
    {
        var page = new GameObject(name);
        GameObject[][] all = [.. rows.Select(row => row.ToArray())];
        var rowHeight = Math.Min(Height / all.Length, 1.46f);
        for (var row = 0; row < all.Length; row++)
        {
            for (var column = 0; column < all[row].Length; column++)
            {
                all[row][column].Position = new Vector2((column - 4.4f) * ColumnWidth, ((all.Length - 1) / 2f - row) * rowHeight - 0.3f);
                page.Add(all[row][column]);
            }
        }
        return page;
    }

    /// <summary>A row for a character that shows moods with its whole body.</summary>
    private static IEnumerable<GameObject> Row(string drawing, string clips) => Enum.GetValues<Mood>()
        .Select(mood => new GameObject($"{drawing} {mood}") { Dressed(drawing, new ChessPieceAnimator { Mood = mood }) })
        .Append(new GameObject($"{drawing} acts") { Dressed(drawing, new ChessPieceAnimator(), new Performer(clips.Split(' '))) });

    private static GameObject Dressed(string drawing, params Component[] components) =>
        BodyFactory.Puppet(drawing, null, ChessPieceAnimator.States(), [new BoardPieceSkinner(), .. components]);

    /// <summary>A row for a character that shows moods only in its face.</summary>
    private static IEnumerable<GameObject> Creature(string drawing, string clips)
    {
        var acting = BodyFactory.Puppet(drawing, null, new Animator(), new Performer(clips.Split(' ')));
        return Moods.All.Select(mood =>
        {
            var body = BodyFactory.Puppet(drawing, null, new Animator());
            foreach (var puppet in body.AllBelow<Puppet>()) puppet.Mood = mood;
            return Small($"{drawing} {mood}", body);
        }).Append(Small($"{drawing} acts", acting));
    }

    private static GameObject Small(string name, GameObject body)
    {
        var gameObject = new GameObject(name) { body };
        gameObject.Scale = new Vector2(0.7f);
        return gameObject;
    }
}
