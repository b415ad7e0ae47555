namespace Pawnhollow.Family;

/// <summary>Which configuration holds: what families have, or what may come. Testers change it while the game runs.</summary>
public enum SplitToolEnv
{
    Development = 0,
    Production = 1,
    QA = 2,
}
