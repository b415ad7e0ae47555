using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Knows whether there is a newer version, and whether the teacher has seen the notice on this device.</summary>
public sealed class AppUpdateNotifier(IAppDataStorage storage, AppVersionManager versions) : IStartable
{
    private const string Key = "AppUpdateNotifierState";

    private AppUpdateNotifierState state = new();

    public bool IsUpToDate => !versions.AvailableUpdate;

    public bool IsSeen => state.LatestSeen == versions.LatestVersion.ToString();

    public void Start() => state = storage.GetOrCreateSafe<AppUpdateNotifierState>(Key);

    public void MarkSeen()
    {
        state.LatestSeen = versions.LatestVersion.ToString();
        storage.Set(Key, state);
    }
}
