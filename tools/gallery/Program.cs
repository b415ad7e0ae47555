// Draws all pictures of the game on contact sheets, to compare them side by side, and checks sizes and drawing rules.
// dotnet run --project tools/gallery              writes out/gallery/index.html
// dotnet run --project tools/gallery -- refresh   first copies redrawn puppets into the pictures that show them

using Pawnhollow.Gallery;
using SkiaSharp;

const string Art = "src/Content/assets/art";
const string Output = "out/gallery";
if (!Directory.Exists(Art))
{
    Console.Error.WriteLine($"No pictures in {Path.GetFullPath(Art)}. Start this in the root of the repository.");
    // Exit code 2 means that nothing was checked; 1 at the end means that the checks found
    // something.
    return 2;
}

// Runs before any picture is loaded, so the sheets and checks below see the refreshed files. Files
// that would not change are not written.
if (args.Contains("refresh"))
    foreach (var file in Directory.EnumerateFiles(Art, "*.svg", SearchOption.AllDirectories))
    {
        var drawing = File.ReadAllText(file);
        var fresh = Portraits.Refresh(drawing, Art);
        if (fresh != drawing) File.WriteAllText(file, fresh);
    }

Directory.CreateDirectory(Output);
using var typeface = SKTypeface.FromFile(Path.Combine(Art, "../fonts/HollowRound-Medium.ttf"));
// Each line holds a colour and its night colour, split by one space. A line without a space or a
// repeated first colour throws here.
var night = File.ReadLines(Path.Combine(Art, "palettes/night.txt")).Select(line => line.Split(' '))
    .ToDictionary(pair => pair[0], pair => pair[1]);
var sheets = new List<string>();
var violations = 0;
long total = 0;

// Art itself is not among these folders, so only pictures in its subfolders are drawn, checked and
// counted.
foreach (var folder in Directory.EnumerateDirectories(Art, "*", SearchOption.AllDirectories).Order())
{
    var drawings = Directory.EnumerateFiles(folder, "*.svg").Order().Select(Drawing.Load).ToList();
    // A folder without pictures would get an empty sheet, and MaxBy below would return null for
    // it.
    if (drawings.Count == 0) continue;
    var title = Path.GetRelativePath(Art, folder).Replace('\\', '/');
    var sheet = new Sheet(title, typeface);
    // False sorts before true, so puppets come last. The sort is stable and otherwise keeps the
    // order by path.
    foreach (var drawing in drawings.OrderBy(drawing => drawing.IsPuppet)) Show(drawing, sheet, folder);
    var file = title.Replace('/', '-') + ".png";
    sheet.Save(Path.Combine(Output, file));
    sheets.Add(file);

    var bytes = drawings.Sum(drawing => drawing.Bytes);
    total += bytes;
    Console.WriteLine(
        $"{title,-20} {drawings.Count,3} pictures {bytes / 1024.0,8:0.0} KB, largest {drawings.MaxBy(drawing => drawing.Bytes)!.Name}");
    foreach (var drawing in drawings)
        foreach (var broken in Rules.FindViolations(drawing).Concat(CutOff(drawing)).Concat(Outdated(Path.Combine(folder, drawing.Name + ".svg"))))
        {
            violations++;
            Console.WriteLine($"  ! {title}/{drawing.Name}.svg: {broken}");
        }
}

File.WriteAllText(Path.Combine(Output, "index.html"),
    "<!doctype html><meta charset=utf-8><title>Pawnhollow: gallery</title><body style='margin:0;background:#e3b27e'>"
    + string.Concat(sheets.Select(file => $"<img src='{file}' alt='{Path.GetFileNameWithoutExtension(file)}' style='display:block'>")));
Console.WriteLine(
    $"{total / 1024.0:0} KB in all, limit {Rules.ArtLimit / 1024} KB. Look at {Path.GetFullPath(Path.Combine(Output, "index.html"))}");
// A total of exactly the limit still passes.
return violations == 0 && total <= Rules.ArtLimit ? 0 : 1;

void Show(Drawing drawing, Sheet sheet, string folder)
{
    // The first test that fits decides: a puppet is not split into parts, and an outfit file is
    // shown on its wearer even if some of its groups have a canvas.
    if (drawing.IsPuppet) ShowPuppet(drawing, sheet, Path.GetFileName(folder) == "pieces");
    else if (drawing.Outfits.Any()) ShowOutfits(drawing, sheet);
    else if (drawing.Parts().ToList() is { Count: > 0 } parts)
        foreach (var part in parts) sheet.Add(part.Draw(1), part.Name, newRow: part == parts[0]);
    else sheet.Add(drawing.Draw(Zoom(drawing, 360)), drawing.Name);
}

// Draws a puppet large with all moods, and small in colour, in grey and as a silhouette. Puppets that look alike there need another
// outline.
void ShowPuppet(Drawing puppet, Sheet sheet, bool hasNightSide)
{
    // The three colour rows take the same weighted sum, and the weights add up to 1, so white
    // stays white and a pure red of 255 becomes about 77 in each channel. The last row keeps
    // alpha.
    using var grey = SKColorFilter.CreateColorMatrix(
    [
        .3f, .59f, .11f, 0, 0,
        .3f, .59f, .11f, 0, 0,
        .3f, .59f, .11f, 0, 0,
        0, 0, 0, 1, 0,
    ]);
    // SrcIn takes the colour from the filter and only the alpha from the picture, which leaves the
    // bare outline.
    using var shape = SKColorFilter.CreateBlendMode(SKColor.Parse("#5a3046"), SKBlendMode.SrcIn);
    // Scales by height, so puppets of different sizes can be compared: a box 340 units high gets
    // zoom 0.5 and becomes 170 pixels high.
    var zoom = 170 / puppet.Box.Height;
    var small = 48 / puppet.Box.Height;
    foreach (var mood in puppet.Moods)
        sheet.Add(puppet.WithMood(mood).Draw(zoom), mood == "calm" ? $"{puppet.Name}, {puppet.Bytes / 1024.0:0.0} KB" : mood,
            newRow: mood == "calm");
    if (hasNightSide) sheet.Add(puppet.Recoloured(night).Draw(zoom), "night");
    sheet.Add(puppet.Draw(small));
    if (hasNightSide) sheet.Add(puppet.Recoloured(night).Draw(small));
    sheet.Add(puppet.Draw(small, grey));
    sheet.Add(puppet.Draw(small, shape));
}

void ShowOutfits(Drawing outfitFile, Sheet sheet)
{
    // "outfit-fox" is worn by pieces/fox.svg, which must exist. The wearer's name also begins the
    // ids of the outfit's groups, or WithOutfit finds none.
    var wearer = Drawing.Load(Path.Combine(Art, "pieces", outfitFile.Name.Replace("outfit-", "") + ".svg"));
    var first = true;
    foreach (var outfit in outfitFile.Outfits)
    {
        var dressed = wearer.WithOutfit(outfitFile, outfit);
        sheet.Add(dressed.Draw(.7f), $"{wearer.Name}, {outfit}", newRow: first);
        // Recolours after dressing, so the night palette reaches the clothes too.
        sheet.Add(dressed.Recoloured(night).Draw(.7f));
        sheet.Add(dressed.Draw(48 / dressed.Box.Height));
        first = false;
    }
}

// Enlarges small pictures up to twice their size and scales large ones to fit.
static float Zoom(Drawing drawing, float room) => Math.Min(2, room / Math.Max(drawing.Box.Width, drawing.Box.Height));

// Reports pictures that are cut off. Skips large ones: scenery extends beyond its edges on purpose.
static IEnumerable<string> CutOff(Drawing drawing)
{
    // Parts are measured in place of the whole file, because each is cut off at its own canvas.
    var pictures = drawing.Parts().Any() ? drawing.Parts() : [drawing];
    foreach (var picture in pictures.Where(picture => Math.Max(picture.Box.Width, picture.Box.Height) < 400))
        if (picture.Overflow() is > 0 and var units) yield return $"{picture.Name} is cut off, {units} units are missing";
}

static IEnumerable<string> Outdated(string file)
{
    var drawing = File.ReadAllText(file);
    // Compares in memory and writes nothing, so a plain run only reports the picture.
    if (Portraits.Refresh(drawing, Art) != drawing) yield return "shows a puppet as it looked before; run this with refresh";
}
