using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Keeps nothing: whoever works on a scene finds it as it was at first each time.</summary>
public sealed class ForgetfulSaves : ISaveSerializer
{
    public void Serialize(Save save)
    {
    }

    public Save Deserialize() => new();
}
