namespace Pawnhollow.Account;

/// <summary>How people sign in on this device, and in which scene that begins.</summary>
public sealed record LoginAccessMode(string Name, string DefaultStartScene)
{
    /// <summary>Pupils, teachers and parents.</summary>
    public static readonly LoginAccessMode Full = new("Full", nameof(Login));

    /// <summary>Only those who look after the device.</summary>
    public static readonly LoginAccessMode TeacherOnly = new("TeacherOnly", nameof(Login));

    /// <summary>Without any service: a school in memory stands in for it.</summary>
    public static readonly LoginAccessMode Offline = new("Offline", nameof(Login));

    public bool IsOffline => Name.Equals(Offline.Name, StringComparison.OrdinalIgnoreCase);
}
