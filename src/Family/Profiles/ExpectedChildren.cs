namespace Pawnhollow.Family;

/// <summary>
/// Reads the file in which older versions have stored new profiles until the account confirmed them, and adds these as local profiles.
/// </summary>
public sealed class ExpectedChildren(IProfileManager children, ProfileArchive archive, ProfileCreator creator, FamilyLoginAccessController login,
    BackendSettings backend, Game game, RoutineScope routineScope) : IStartable
{
    public void Start()
    {
        var file = $"{backend.KeyOf("expectedChildren")}.json";
        if (game.Data.Has(file)) new Outbox<Entry>(file, Add, game, routineScope).Send();
    }

    private Task Add(Entry entry)
    {
        // The account may have listed the child since.
        if (entry.IsCancelled || children.Concat(archive.All).Any(child => child.Nickname == entry.Name && child.Account == entry.Account))
            return Task.CompletedTask;
        var child = creator.AddLocal(entry.Name, new ProfileMetadata { EmoteId = entry.Face, Birthday = entry.Birthday }, entry.Account);
        if (entry.IsFromDeletedAccount) child.Keep(new FromDeletedAccount());
        // Another parent is signed in, whose account must not get the child.
        if (entry.Account.Length > 0 && entry.Account != login.CurrentUserId) child.AssignTo(entry.Account, isLocal: true);
        children.Update(child);
        return Task.CompletedTask;
    }

    [Stored("ExpectedChild")]
    private sealed class Entry
    {
        /// <summary>Id of the account that was asked; empty if it is gone.</summary>
        [Stored("account")] public string Account { get; set; } = "";

        [Stored("nickname")] public string Name { get; set; } = "";

        [Stored("emoteId")] public string Face { get; set; } = "";

        [Stored("birthday")] public List<int> Birthday { get; set; } = [];

        /// <summary>Whether the parent has cancelled the request.</summary>
        [Stored("isUnwanted")] public bool IsCancelled { get; set; }

        /// <summary>Whether a parent has deleted the account since. Then only another named account may get the profile.</summary>
        [Stored("isFromDeletedAccount")] public bool IsFromDeletedAccount { get; set; }
    }
}
