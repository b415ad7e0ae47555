using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void SceneCustomElement_is_added_to_container_of_its_anchor()
    {
        var (corner, edge) = (new Row(name: "Corner") { new Label("menu") }, new Row(name: "Edge"));
        game.Game.Services.Bind(new SceneCustomElement(Anchor.TopRight, () => new Label("last")));
        game.Game.Services.Bind(new SceneCustomElement(Anchor.TopRight, () => new Label("first")) { SiblingIndex = 0 });
        game.Game.Services.Bind(new SceneCustomElement(Anchor.Middle, () => new Label("nowhere")));
        game.Add(new Canvas("Canvas") { corner, edge }.With(new SceneCustomizationContainer((Anchor.TopRight, corner), (Anchor.Bottom, edge))));
        game.Step(2);
        Assert.Equal("first menu last", string.Join(' ', corner.Elements.Cast<Label>().Select(label => label.Text)));
        Assert.Empty(edge.Elements);
    }

    [Theory]
    [InlineData(TextAlign.Left, 0, 120)]
    [InlineData(TextAlign.Middle, 40, 160)]
    [InlineData(TextAlign.Right, 80, 200)]
    public void Underliner_follows_width_and_alignment_of_text(TextAlign align, float left, float right)
    {
        var label = new Label("Hello") { Align = align };
        game.Add(new Canvas { label.With(new Underliner { LengthScale = 120 / 60f }) });
        // Scale the font so that the word is 60 units wide.
        label.FontSize *= 60 / label.PreferredWidth;
        label.Size = new Vector2(200, 40);
        game.Step();
        var line = label.Elements.Single();
        Assert.Equal(left, line.AnchorMin.X * 200 + line.OffsetMin.X, 3.5);
        Assert.Equal(right - left, line.Width, 2.5);
        Assert.Equal((1, 2), (line.OffsetMin.Y, line.OffsetMax.Y));
        label.Text = "Hello, hello";
        game.Step();
        Assert.True(line.Width > 200);
    }

    [Fact]
    public void GridLayoutDynamic_fits_cell_size_to_grid_width()
    {
        var grid = new Grid(3, 15) { Padding = new(10, 0, 20, 0) }.With(new GridLayoutDynamic { AspectRatioFactor = 1.5f }).Sized(330, 300);
        for (var i = 0; i < 4; i++) grid.Add(new Image());
        game.Add(new Canvas { grid });
        game.Step();
        Assert.Equal(new Vector2(85, 127.5f), grid.CellSize);
        game.Step();
        Assert.Equal(85, grid.Elements.First().Width);
    }

    [Fact]
    public void TextFontSizeUnifier_uses_size_that_fits_longest_text()
    {
        Label[] labels = [new("Pawn"), new("Knighted"), new("Grasshoppe")];
        foreach (var label in labels) label.Size = new Vector2(200, 40);
        game.Add(new Canvas("Canvas").Holding(labels).With(new TextFontSizeUnifier(labels)));
        game.Step();
        Assert.All(labels, label => Assert.Equal(20, label.FontSize));
    }

    [Fact]
    public void AnchorsToCorners_makes_element_stretch_with_parent()
    {
        var inner = new Image().Sized(64, 16).At(Anchor.TopLeft, 16, 8);
        var outer = new Group { inner }.Sized(128, 64);
        game.Add(new Canvas { outer });
        game.Step();
        game.RunOnMainThread(() => inner.AnchorsToCorners());
        Assert.Equal((new Vector2(0.125f, 0.625f), new Vector2(0.625f, 0.875f)), (inner.AnchorMin, inner.AnchorMax));
        Assert.Equal(new Vector2(64, 16), inner.Size);
        outer.Size = new Vector2(256, 64);
        Assert.Equal(new Vector2(128, 16), inner.Size);
    }

    [Fact]
    public void UIMaxSize_limits_content_by_padding_or_size()
    {
        var (row, free) = (new Row().With(new UIMaxSize { MaxWidth = 95 }), new Row { IsFree = true }.With(new UIMaxSize { MaxWidth = 100, MaxHeight = 500 }));
        var drawn = new Image().With(new ParentRectTransformFitter(new Vector2(600, 100)));
        game.Add(new Canvas { new Group { row.Sized(200, 50), free.Sized(200, 50), drawn }.Sized(300, 100) });
        game.Step(2);
        Assert.Equal(new SkiaSharp.SKRect(53, 0, 53, 0), row.Padding);
        Assert.Equal((new Vector2(100, 100), default), (free.Size, free.Padding));
        Assert.Equal(0.5f, drawn.GameObject.Scale.X);
    }

    [Theory]
    [InlineData(false, true, true)]
    [InlineData(true, true, false)]
    [InlineData(true, false, true)]
    public void ConditionalVisibility_shows_element_if_conditions_are_met(bool isInverse, bool isMet, bool isThere)
    {
        var image = new Image().With(new ConditionalVisibility(() => true, () => isMet) { InverseCheck = isInverse });
        game.Add(new Canvas { image });
        game.Step();
        Assert.Equal(isThere, image.GameObject.Active);
    }

    [Fact]
    public void StretchImageOnWideScreens_widens_image_on_wide_screen()
    {
        var image = new Image("panel").Sized(100, 100).With(new StretchImageOnWideScreens());
        game.Add(new Canvas { image });
        game.Step();
        Assert.True(image.KeepsShape);
        game.Game.Display.Resize(2340, 1080);
        game.Step();
        Assert.Equal((false, 1560), (image.KeepsShape, image.Width));
    }

    [Fact]
    public void Area_contains_cells_whose_centre_is_inside() =>
        Assert.Equal([new Cell(0, 0), new(0, 1), new(1, 0), new(1, 1)], Area.Box(2, 1.8f, new Vector2(1, 0.9f)).CellsIn());

    /// <summary>With `KeepRatio`, the scale of the parent is not cancelled out, so the picture is larger than the view.</summary>
    [Theory]
    [InlineData(false, 16, 9)]
    [InlineData(true, 18, 18)]
    public void FillScreen_scales_picture_to_screen(bool keepRatio, float width, float height)
    {
        var picture = new Sprite(game.Game.Content.CreatePlaceholder<Picture>("sea")) { Box = SkiaSharp.SKRect.Create(160, 80) };
        game.Add(new GameObject("Camera", new Camera()));
        game.Add(new GameObject("Ship") { new GameObject("Sea", picture, new FillScreen { KeepRatio = keepRatio }) }).Scale = new(2, 2);
        game.Step();
        Assert.Equal((width, height), (picture.WorldBounds.Width, picture.WorldBounds.Height));
    }
}
