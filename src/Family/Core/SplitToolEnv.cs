namespace Pawnhollow.Family;

/// <summary>
/// Selects the configuration: the published one, or one that is still being tested. Testers can change it while the game runs.
/// </summary>
public enum SplitToolEnv
{
    Development = 0,
    Production = 1,
    QA = 2,
}
