namespace Pawnhollow.Family;

/// <summary>Tells besides the usual facts which account and which child played, and in which world of the family.</summary>
public sealed class FamilyReportBuilder(DiagnosticsFolderSettings settings, DataFolder folder, BuildEnv build, DeviceInfo device,
    LoginStore store, IProfileManager children, BackendSettings backend) : DiagnosticsFolderReportBuilder(settings, folder, build, device)
{
    private const string Nobody = "none";

    public override IEnumerable<KeyValuePair<string, string>> GetMetadata() => new KeyValuePair<string, string>[]
    {
        new("userId", store.Data.UserData.User?.Uuid ?? Nobody),
        new("username", store.Data.UserData.User?.UserName ?? Nobody),
        new("profileId", children.Current?.Id ?? Profile.FallbackId),
        new("backendEnv", backend.Name),
    }.Concat(base.GetMetadata());
}
