namespace Pawnhollow.Localisation;

/// <summary>Reads the text files in the game's assets folder.</summary>
public sealed class TextResources(Game game)
{
    /// <summary>
    /// Reads a file by its path below assets/, without extension. If it is missing or unreadable, logs that and returns an empty text.
    /// </summary>
    public string Read(string path)
    {
        var file = Path.Combine(game.Settings.AssetsFolder, path + ".txt");
        try
        {
            if (File.Exists(file)) return File.ReadAllText(file);
            game.Log.Error($"No text found for resource: {path} (looked for {file})");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            game.Log.Error(exception, $"No text found for resource: {path}");
        }
        return "";
    }
}
