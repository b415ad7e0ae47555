using System.Globalization;
using System.Text;

namespace Pawnhollow.Family;

/// <summary>
/// Stores the shared accounts in one file, which only its owner can read. The file is locked during a change and always replaced as a
/// whole. An unreadable file is kept under another name.
/// </summary>
public sealed class SharedLoginStorage(SharedLoginSettings settings, TimeProvider calendar, Log log) : ISharedLoginStorage
{
    /// <summary>Not encrypted, because the publisher's other games read and write this file.</summary>
    private const string FileName = "accounts.json";

    /// <summary>Maximum number of attempts to lock the file.</summary>
    private const int MaxTries = 500;

    /// <summary>Delay between two attempts to lock the file.</summary>
    private const int RetryDelayInMilliseconds = 20;

    private readonly FileSystem fileSystem = new();

    private string File => Path.Combine(settings.Folder, FileName);

    public SharedLoginUsersList Read()
    {
        if (!System.IO.File.Exists(File)) return new SharedLoginUsersList();
        try
        {
            return Parse();
        }
        catch (UnreadableDataException)
        {
            // Leave the file as it is. The next game that changes it keeps a copy.
            return new SharedLoginUsersList();
        }
    }

    public void Change(Action<SharedLoginUsersList> change)
    {
        PrivateFiles.CreateFolder(settings.Folder);
        using var guard = Lock();
        var list = new SharedLoginUsersList();
        if (System.IO.File.Exists(File))
        {
            try
            {
                list = Parse();
            }
            catch (UnreadableDataException exception)
            {
                var copy = $"{File}.unreadable-{calendar.UtcNow.ToString("yyyyMMddHHmmssfff", CultureInfo.InvariantCulture)}";
                System.IO.File.Move(File, copy);
                log.Warn($"The file of shared accounts is unreadable and was kept as {copy}. {exception.Message}");
            }
        }
        change(list);
        using (var stream = fileSystem.Create(File + ".new"))
        {
            fileSystem.Write(stream, Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(list)));
            fileSystem.Flush(stream);
        }
        fileSystem.Replace(File + ".new", File);
    }

    private SharedLoginUsersList Parse()
    {
        var text = System.IO.File.ReadAllText(File);
        if (text.Length == 0) return new SharedLoginUsersList();
        var list = FieldJsonSerializer.Untyped.Deserialize<SharedLoginUsersList>(text)
            ?? throw new UnreadableDataException($"{File} is empty. It should contain a list of accounts.");
        // Other games write to this file too, and may leave empty entries.
        list.Users.RemoveAll(user => user is null);
        list.StubUsers.RemoveAll(user => user is null);
        return list;
    }

    private FileStream Lock()
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return PrivateFiles.Open(File + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1);
            }
            catch (IOException) when (tries < MaxTries)
            {
                Thread.Sleep(RetryDelayInMilliseconds);
            }
        }
    }
}
