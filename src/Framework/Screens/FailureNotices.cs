using System.Text;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// Tells adults about operations that have failed after they had stopped waiting for them. A notice appears after the next parental gate,
/// even in a later session, or at once while a <see cref="SettingsSheet"/> is open. Notices of an account appear only while it is signed
/// in, since others may share the computer. Changes that the game has made by itself are reported in the same way.
/// </summary>
/// <param name="folder">Stores the notices until they have been shown.</param>
/// <param name="log">Receives the error if that file can't be read.</param>
public sealed class FailureNotices(DataFolder folder, Log log)
{
    private const string File = "lateNews.json";

    /// <summary>Number of notices that fit into one dialog.</summary>
    private const int MaxPerDialog = 4;

    private List<Notice>? loaded;
    private bool isShowing;

    /// <summary>Returns the id of the account that is signed in, or an empty text if there is none.</summary>
    public Func<string> Account { get; set; } = () => "";

    private List<Notice> All => loaded ??= Load();

    /// <param name="text">Key of one sentence.</param>
    /// <param name="name">Replaces "{0}" in it.</param>
    /// <param name="account">Id of the account whose user is told; empty for any adult.</param>
    public void Add(string text, string name = "", string account = "") => Record(text, name, account).IsOpen = false;

    /// <summary>
    /// Records an operation that is still running. If the game exits before its result is known, the next adult is told that it has failed.
    /// </summary>
    public void AddRunning(string text, string name, string account) => Record(text, name, account);

    /// <summary>Whether a notice with this sentence waits for the user of an account.</summary>
    public bool Has(string text, string account) => All.Exists(known => known.Text == text && known.Account == account);

    /// <summary>Deletes a notice because the operation has worked after all, perhaps at a later attempt.</summary>
    /// <param name="text">Key of the sentence.</param>
    /// <param name="name">Value for "{0}" of the notice to delete; null deletes the notices for all values.</param>
    /// <param name="account">Id of the account whose user would have been told.</param>
    public void Forget(string text, string? name = null, string account = "")
    {
        if (All.RemoveAll(known => known.Text == text && known.Account == account && (name is null || known.Name == name)) > 0) Save();
    }

    /// <summary>Shows each notice once and deletes it. Call this only when an adult is present.</summary>
    public async Task ShowAll(Screens screens)
    {
        if (isShowing) return;
        isShowing = true;
        try
        {
            while (All.Where(known => !known.IsOpen && (known.Account.Length == 0 || known.Account == Account())).Take(MaxPerDialog).ToArray()
                is [var first, ..] due)
            {
                await screens.Ask(new Question(first.Text, first.Name)
                {
                    MoreParagraphs = [.. due.Skip(1).Select(known => (known.Text, known.Name))],
                    Characters = ["queen", "pawn"],
                });
                All.RemoveAll(due.Contains);
                Save();
            }
        }
        finally
        {
            isShowing = false;
        }
    }

    private Notice Record(string text, string name, string account)
    {
        if (All.Find(known => (known.Text, known.Name, known.Account) == (text, name, account)) is { } existing) return existing;
        var notice = new Notice { Text = text, Name = name, Account = account, IsOpen = true };
        All.Add(notice);
        Save();
        return notice;
    }

    private List<Notice> Load()
    {
        try
        {
            if (folder.ReadOrProtect(File) is { } bytes) return [.. FieldJsonSerializer.Untyped.Deserialize<Notice[]>(Encoding.UTF8.GetString(bytes)) ?? []];
        }
        catch (UnreadableDataException exception)
        {
            log.Error(exception, "Reading the failure notices failed, so no adult will see them");
        }
        return [];
    }

    private void Save()
    {
        if (All.Count > 0) folder.WriteSoon(File, Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(All.ToArray())));
        else folder.Delete(File);
    }

    [Stored("News")]
    private sealed class Notice
    {
        [Stored("text")] public string Text { get; set; } = "";

        [Stored("nickname")] public string Name { get; set; } = "";

        [Stored("account")] public string Account { get; set; } = "";

        /// <summary>
        /// Whether the operation is still running. This is not stored: once the game has exited, the operation counts as failed.
        /// </summary>
        public bool IsOpen { get; set; }
    }
}
