using Pawnhollow.Portraits;

// Copies redrawn puppets into the pictures that show them. Start this in the root of the repository: dotnet run --project tools/portraits
const string Art = "src/Content/assets/art";
foreach (var file in Directory.EnumerateFiles(Art, "*.svg", SearchOption.AllDirectories))
{
    var drawing = File.ReadAllText(file);
    var fresh = Portraits.Refresh(drawing, Art);
    if (fresh == drawing) continue;
    File.WriteAllText(file, fresh);
    Console.WriteLine(file);
}
