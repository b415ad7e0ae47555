namespace Pawnhollow.Desktop;

/// <summary>What stood behind the program's name.</summary>
/// <param name="DataFolder">Where saves and settings lie.</param>
/// <param name="OnProcessor">Draw without the graphics card.</param>
/// <param name="OnlyFirstFrame">Print how long the first frame took, and end.</param>
/// <param name="Others">All that the game itself may want to know, such as the link that opened it.</param>
internal sealed record StartOptions(string DataFolder, bool OnProcessor, bool OnlyFirstFrame, IReadOnlyList<string> Others)
{
    private const string Data = "--data=";
    private const string Processor = "--draw-on-processor";
    private const string FirstFrame = "--only-first-frame";

    public static StartOptions Read(string[] arguments)
    {
        var folder = arguments.LastOrDefault(IsData)?[Data.Length..];
        return new StartOptions(string.IsNullOrWhiteSpace(folder) ? UsualFolder() : folder, arguments.Contains(Processor),
            arguments.Contains(FirstFrame),
            [.. arguments.Where(argument => !IsData(argument) && argument is not (Processor or FirstFrame))]);
    }

    private static bool IsData(string argument) => argument.StartsWith(Data, StringComparison.Ordinal);

    /// <summary>Where this system keeps what belongs to a program and a user.</summary>
    private static string UsualFolder()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        return home.Length > 0
            ? Path.Combine(home, "Pawnhollow")
            : throw new InvalidOperationException($"This system names no folder for the data of programs. Start with {Data}FOLDER.");
    }
}
