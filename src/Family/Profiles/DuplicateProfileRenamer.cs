namespace Pawnhollow.Family;

/// <summary>
/// Gives profiles with the same name and avatar new ones, so that children find their own game. Such duplicates appear when a family has added
/// the same children on two computers before it logs in, or when a visitor's children meet those who live here.
/// </summary>
public sealed class DuplicateProfileRenamer(IProfileManager children, ProfileFiles files, FamilyProfileEditor editor, ISyncProfileManager sync,
    FamilyLoginAccessController login, Screens screens, RandomNumbers random, RoutineScope routineScope) : IStartable
{
    /// <summary>Text key of the notice for the next adult, with the changed profiles.</summary>
    internal const string Notice = "DuplicateProfiles.Message";

    public void Start() => login.CurrentUserChanged += _ => RestoreAfterVisit();

    /// <summary>
    /// Renames all but one of each set of duplicates, and tells the next adult. The one with the most crowns keeps name and avatar, but during a
    /// visit one of the visitor's that was played, because other computers show it too. Leaves a set as it is until all its crowns are known.
    /// </summary>
    public async Task RenameAll()
    {
        if (!login.LoggedIn || login.CurrentUserIsStubUser) return;
        await All(FindDuplicates().SelectMany(set => set).Select(child => sync.TrySynchronize(child)).ToArray());
        var changed = new List<IProfile>();
        var updates = new List<Task>();
        foreach (var set in FindDuplicates().Where(set => set.All(child => editor.FindCrowns(child) is not null)))
        {
            // With equal crowns the longer play time decides, and then the id, so that every computer selects the same profile.
            var sorted = set.OrderBy(child => FindPlayTime(child) == 0).ThenBy(StaysHere).ThenByDescending(editor.FindCrowns).ThenByDescending(FindPlayTime)
                .ThenBy(child => child.IdInAccount, StringComparer.Ordinal).ToArray();
            changed.AddRange(sorted);
            foreach (var child in sorted.Skip(1))
            {
                var (name, face) = (child.Nickname, Avatars.Choose(random, children.Select(other => other.Family.EmoteId)));
                child.Nickname = NameValidator.AddNumber(name, [.. children.Select(other => other.Nickname)]);
                if (StaysHere(child)) child.Keep(new BeforeVisit { Name = name, Face = child.Family.EmoteId, NewName = child.Nickname, NewFace = face });
                updates.Add(editor.SaveDetails(child, child.Family with { EmoteId = face }, isRenamed: true));
            }
        }
        if (changed.Count == 0) return;
        screens.Notices.Add(Notice, [.. changed.Select(child => child.ToListItem())], login.CurrentUserId);
        await All([.. updates]);
    }

    /// <summary>Gives children who live here their own name and avatar back when the visitor has left.</summary>
    private void RestoreAfterVisit()
    {
        foreach (var child in children.Where(child => !StaysHere(child)).ToArray())
        {
            if (child.Find<BeforeVisit>() is not { } before) continue;
            child.Forget<BeforeVisit>();
            if (child.Nickname == before.NewName) child.Nickname = before.Name;
            var face = child.Family.EmoteId == before.NewFace ? before.Face : child.Family.EmoteId;
            _ = routineScope.Run(() => editor.SaveDetails(child, child.Family with { EmoteId = face }, isRenamed: true));
        }
    }

    private float FindPlayTime(IProfile child) => files.Use(child, file => file.Progress.Status.PlayTime);

    private bool StaysHere(IProfile child) => child.IsExcludedFrom(login.CurrentUserId);

    private IProfile[][] FindDuplicates() => [.. children
        .Where(child => child.Account == login.CurrentUserId || StaysHere(child) || child.Find<DeletedElsewhere>() is not null)
        .GroupBy(child => (child.Nickname.ToUpperInvariant(), Avatars.PictureOf(child.Family.EmoteId)))
        .Where(set => set.Count() > 1).Select(set => set.ToArray())];
}
