using System.Numerics;

namespace Pawnhollow.Tests;

/// <summary>Simulated input and screenshots.</summary>
public sealed partial class TestGame
{
    /// <summary>Folder for screenshots: "out/pictures" in the repository, ignored by git.</summary>
    public static string PictureFolder { get; } = FindPictureFolder();

    /// <summary>Taps a visible object by its name or path: a button, a piece, a door.</summary>
    public void Tap(string name) => Tap(Game.Input.Find(name)
        ?? throw new ArgumentException(
            $"Nothing that is seen and can be touched is called \"{name}\".\n{string.Join("\n", Failures)}", nameof(name)));

    /// <summary>Waits until a control is visible and has stopped moving, then taps it, like a parent who reads a question first.</summary>
    public void TapUnhurried(string name)
    {
        Wait(0.7);
        Until(() => Game.Input.Find(name) is not null);
        Tap(name);
    }

    /// <summary>
    /// Returns where a control is drawn, in window pixels. <see cref="Tap(string)"/> taps where touches reach it, which must be the same place.
    /// </summary>
    public Vector2 FindDrawn(string name)
    {
        var control = Game.Scenes.All<TouchArea>().Single(one => one.GameObject.Name == name).GameObject.Find<Element>()!;
        var shift = Vector2.Zero;
        for (var gameObject = control.GameObject; gameObject is not null; gameObject = gameObject.Parent)
            shift += gameObject.Find<Element>()?.Shift ?? Vector2.Zero;
        return control.ScreenPosition + new Vector2(shift.X, -shift.Y) * control.Canvas!.PixelsPerUnit;
    }

    /// <summary>Taps the centre of a cell.</summary>
    public void Tap(Cell cell) => TapWorld(cell.Centre);

    public void TapWorld(Vector2 point) => Tap((Game.Display.Camera
        ?? throw new InvalidOperationException("No camera looks at the world, so it can't be tapped.")).ToScreen(point));

    /// <summary>Taps a point of the window, in pixels from its top left corner.</summary>
    public void Tap(Vector2 point)
    {
        Game.Input.Press(point);
        Step(2);
        Game.Input.Release(point);
        Step();
    }

    /// <summary>
    /// Taps a random point. Half of the taps aim at a random control, since children aim, too. Digit buttons are skipped: random taps
    /// could guess a code.
    /// </summary>
    public void TapSomewhere(Random random)
    {
        var point = new Vector2(random.Next(Game.Display.Size.Width), random.Next(Game.Display.Size.Height));
        if (random.Next(2) == 0 && Game.Scenes.All<Control>().ToArray() is { Length: > 0 } controls)
            point = Game.Input.Find(controls[random.Next(controls.Length)].GameObject.Name) ?? point;
        if (Game.Input.FindArea(point)?.GameObject.Name is not [>= '0' and <= '9']) TapImpatiently(point, random);
    }

    /// <summary>Taps a point like an impatient child: sometimes holds it, or pulls the finger away and taps again.</summary>
    public void TapImpatiently(Vector2 point, Random random)
    {
        switch (random.Next(10))
        {
            case 0:
                Game.Input.Press(point);
                Step(random.Next(20, 120));
                Game.Input.Release(point);
                Step();
                break;
            case 1:
                Drag(point, new(random.Next(Game.Display.Size.Width), random.Next(Game.Display.Size.Height)), random.Next(2, 10));
                Tap(point);
                break;
            case 2 or 3:
                Tap(point);
                Step(random.Next(1, 45));
                Tap(point);
                break;
            default:
                Tap(point);
                break;
        }
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Game.Input.Press(from);
        Step();
        for (var i = 1; i <= frames; i++)
        {
            Game.Input.Move(Vector2.Lerp(from, to, (float)i / frames));
            Step();
        }
        Game.Input.Release(to);
        Step();
    }

    public void Press(Key key)
    {
        Game.Input.KeyDown(key);
        Step();
        Game.Input.KeyUp(key);
        Step();
    }

    /// <summary>Returns the current frame.</summary>
    public Snapshot TakeSnapshot() => Game.Display.Snapshot();

    /// <summary>Saves the current frame as a PNG file in <see cref="PictureFolder"/> and returns its path.</summary>
    public string SavePicture(string name)
    {
        Directory.CreateDirectory(PictureFolder);
        var path = Path.Combine(PictureFolder, name + ".png");
        using var picture = TakeSnapshot();
        // Write to a unique file first: a parallel run of the same test may be writing this one.
        var own = $"{path}.{Guid.NewGuid():N}";
        picture.Save(own);
        File.Move(own, path, true);
        return path;
    }

    private static string FindPictureFolder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            if (File.Exists(Path.Combine(folder.FullName, "Pawnhollow.slnx"))) return Path.Combine(folder.FullName, "out", "pictures");
        }
        return Path.Combine(Path.GetTempPath(), "pawnhollow-pictures");
    }
}
