namespace Pawnhollow;

/// <summary>Puts a skin on the puppets of its object and of those below it.</summary>
public sealed class BoardPieceSkinner : Component
{
    private static readonly string[] Limbs = ["arm-left", "arm-right", "foot-left", "foot-right"];

    public PieceSkin? CurrentSkin { get; private set; }

    public void ApplySkin(PieceSkin skin)
    {
        CurrentSkin = skin;
        Refresh();
    }

    /// <summary>Puts it on again, after the puppets have changed.</summary>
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
