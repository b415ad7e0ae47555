using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>For scenes in which everything begins anew each time.</summary>
internal sealed class NoSaves : ISaveSerializer
{
    public void Serialize(Save save)
    {
    }

    public Save Deserialize() => new();
}
