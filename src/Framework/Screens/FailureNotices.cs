using System.Text;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// Tells grown-ups what has failed after they had stopped waiting for it. The next one who comes through a gate hears of it, also after
/// another start, and so does one who is still on his board. What concerns an account is told only while that is signed in: others may share the computer.
/// </summary>
/// <param name="folder">Where it lies until then.</param>
/// <param name="log">Hears of a file that can't be read.</param>
public sealed class FailureNotices(DataFolder folder, Log log)
{
    private const string File = "lateNews.json";

    /// <summary>So many have room on one paper.</summary>
    private const int AtOnce = 4;

    private List<News>? known;
    private bool isTelling;

    /// <summary>Tells the id of the account that is signed in. Empty while there is none.</summary>
    public Func<string> Account { get; set; } = () => "";

    private List<News> All => known ??= Load();

    /// <param name="text">The key of one sentence.</param>
    /// <param name="name">Takes the place of "{0}" in it.</param>
    /// <param name="account">To whom it is told; to everybody, when none is named.</param>
    public void Add(string text, string name = "", string account = "") => Note(text, name, account).IsOpen = false;

    /// <summary>
    /// Notes something that is still under way. Should the game end before it is known whether it works, the next grown-up is told that it
    /// has failed.
    /// </summary>
    public void Expect(string text, string name, string account) => Note(text, name, account);

    /// <summary>Takes back what was noted, since it has worked, perhaps at a later try.</summary>
    /// <param name="text">The key of the sentence.</param>
    /// <param name="name">For whom; for all, when none is named.</param>
    /// <param name="account">To whom it would have been told.</param>
    public void Forget(string text, string? name = null, string account = "")
    {
        if (All.RemoveAll(one => one.Text == text && one.Account == account && (name is null || one.Name == name)) > 0) Save();
    }

    /// <summary>Gives what an account would have heard to its heir, since it is gone. Without one, whoever comes next hears it.</summary>
    public void Reassign(string account, string heir)
    {
        var some = All.FindAll(one => one.Account == account);
        some.ForEach(one => one.Account = heir);
        if (some.Count > 0) Save();
    }

    /// <summary>Tells it to a grown-up who is there, each thing once.</summary>
    public async Task Tell(Screens screens)
    {
        if (isTelling) return;
        isTelling = true;
        try
        {
            while (All.Where(one => !one.IsOpen && (one.Account.Length == 0 || one.Account == Account())).Take(AtOnce).ToArray() is [var first, ..] told)
            {
                await screens.Ask(new Question(first.Text, first.Name) { MoreParagraphs = [.. told.Skip(1).Select(one => (one.Text, one.Name))], Characters = ["queen", "pawn"] });
                All.RemoveAll(told.Contains);
                Save();
            }
        }
        finally
        {
            isTelling = false;
        }
    }

    private News Note(string text, string name, string account)
    {
        if (All.Find(one => (one.Text, one.Name, one.Account) == (text, name, account)) is { } known) return known;
        var news = new News { Text = text, Name = name, Account = account, IsOpen = true };
        All.Add(news);
        Save();
        return news;
    }

    private List<News> Load()
    {
        try
        {
            if (folder.ReadOrProtect(File) is { } bytes) return [.. FieldJsonSerializer.Plain.Deserialize<News[]>(Encoding.UTF8.GetString(bytes)) ?? []];
        }
        catch (UnreadableDataException exception)
        {
            log.Error(exception, "What grown-ups have yet to hear");
        }
        return [];
    }

    private void Save()
    {
        if (All.Count > 0) folder.WriteSoon(File, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(All.ToArray())));
        else folder.Delete(File);
    }

    [Stored("News")]
    private sealed class News
    {
        [Stored("text")] public string Text { get; set; } = "";

        [Stored("nickname")] public string Name { get; set; } = "";

        [Stored("account")] public string Account { get; set; } = "";

        /// <summary>Whether it may still work. It can't any more once the game has ended.</summary>
        public bool IsOpen { get; set; }
    }
}
