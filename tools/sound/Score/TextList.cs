namespace Pawnhollow.Sound;

/// <summary>Reads text files with one entry per line. ";" starts a comment. Errors name the file and the line.</summary>
internal static class TextList
{
    public static void Read(string file, Action<string> each)
    {
        var row = 0;
        foreach (var line in File.ReadLines(file))
        {
            row++;
            var text = line.Split(';')[0].Trim();
            if (text == "") continue;
            try
            {
                each(text);
            }
            catch (Exception fault) when (fault is FormatException or IndexOutOfRangeException or KeyNotFoundException)
            {
                throw new FormatException($"{file}, line {row}: {fault.Message}", fault);
            }
        }
    }
}
