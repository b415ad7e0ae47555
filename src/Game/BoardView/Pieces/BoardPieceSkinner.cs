namespace Pawnhollow;

/// <summary>Applies a skin to the puppets of its object and all children.</summary>
public sealed class BoardPieceSkinner : Component
{
    private static readonly string[] Limbs = ["arm-left", "arm-right", "foot-left", "foot-right"];

    public PieceSkin? CurrentSkin { get; private set; }

    public void ApplySkin(PieceSkin skin)
    {
        CurrentSkin = skin;
        Refresh();
    }

    /// <summary>Applies the skin again after the puppets have changed.</summary>
    public void Refresh()
    {
        if (CurrentSkin is not { } skin) return;
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true))
        {
            (puppet.Colours, puppet.Outfit) = (skin.Colours, skin.Outfit);
            foreach (var limb in Limbs) puppet.Show(limb, skin.ShowLimbs);
        }
    }
}
