namespace Pawnhollow.Localisation;

/// <summary>The text files that ship with the game.</summary>
public sealed class TextResources(Game game)
{
    /// <summary>By its path below assets/, without its extension. One that is missing or can't be read is logged, and empty.</summary>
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
