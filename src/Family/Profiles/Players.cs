namespace Pawnhollow.Family;

/// <summary>The profiles from which children choose, and the one that plays.</summary>
public sealed class Players(IProfileManager children, FamilyLoginAccessController login, UnnamedProfiles unnamed, ProfileFiles files,
    IAppDataStorage storage, BackendSettings backend) : IStartable
{
    private const string OtherReason = "yes";

    private readonly string unknownKey = backend.ProfileKeyOf("unknownPlayer");
    private string account = "";
    private bool hadParent;

    /// <summary>
    /// Why another child than the last player may sit here. Empty for no reason. After a login the id of the last player, else <see cref="OtherReason"/>.
    /// </summary>
    private string ReasonToAsk
    {
        get => storage.GetStringSafe(unknownKey);
        set
        {
            if (value != ReasonToAsk) storage.SetString(unknownKey, value);
        }
    }

    /// <summary>
    /// The profile that plays or played last, else the first one, else null. The first one is also selected, so that the child whose face is shown is the
    /// one who plays next, whichever button starts the game.
    /// </summary>
    public IProfile? Current
    {
        get
        {
            if (children.Current is { } last) return last;
            if (children.Count == 0) return null;
            ReasonToAsk = OtherReason;
            return children.Current = children.First();
        }
    }

    /// <summary>Returns the profile for a list. One that was played has its crowns, so that a sibling does not take it for a free one.</summary>
    public ProfileListItem Describe(IProfile child) => children.Describe(child) with { Crowns = files.HasSave(child) ? files.CrownsOf(child) : null };

    /// <summary>After a login or logout of a parent, or when a sibling is new, another child may sit at this computer.</summary>
    public void Start()
    {
        children.Added += _ => Forget();
        (account, hadParent) = (login.CurrentUserId, login.HasNamedAccount);
        login.CurrentUserChanged += _ =>
        {
            if (login.HasNamedAccount && login.CurrentUserId != account)
                ReasonToAsk = children.Current is { } last ? last.Id : OtherReason;
            else if (hadParent && !login.HasNamedAccount) Forget();
            (account, hadParent) = (login.CurrentUserId, login.HasNamedAccount);
        };
    }

    /// <summary>
    /// Returns whether the family has to choose before the game starts, because <see cref="Current"/> may be a sibling of the child that wants to play.
    /// If not, records <see cref="Current"/> as chosen, so that the next call does not ask once the child has played.
    /// </summary>
    public bool MustChoose()
    {
        if (ReasonToAsk.Length == 0) return false;
        if (Current is not { } child) return false;
        // Don't ask if there is only the profile that was played before the login.
        var isSame = children.Count == 1 && child.Id == ReasonToAsk;
        if (!isSame && (children.Count > 1 || files.HasSave(child) || !unnamed.HasDefaultName(child))) return true;
        Confirm();
        return false;
    }

    /// <summary>Records that another child may play next. A family with a single one is not asked.</summary>
    public void Forget()
    {
        if (children.Count > 1) ReasonToAsk = OtherReason;
    }

    /// <summary>Records that somebody has chosen a profile.</summary>
    public void Confirm() => ReasonToAsk = "";
}
