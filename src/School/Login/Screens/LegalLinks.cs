using System.Numerics;
using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>
/// Links to the terms of use and the privacy policy, in the lower corners of the first screen. A link without an address is hidden.
/// </summary>
public sealed class LegalLinks() : Group("Legal links")
{
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly WebPages pages = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        AddLink("Pebblecap.Legal.Terms", addresses.School.Terms, Anchor.BottomLeft);
        AddLink("Pebblecap.Legal.Privacy", addresses.School.Privacy, Anchor.BottomRight);
    }

    private void AddLink(string text, string address, Vector2 corner)
    {
        if (address.Length == 0) return;
        Add(new Row(0, text)
        {
            new Button("interface/children#line", clicked: () => _ = Run(() => pages.Open(address)), name: text) { IsFree = true }.Fill(),
            new Label(fontSize: 22) { Touchable = false }.Localized(text),
        }.Padded(16, 9).At(corner, 28, 16));
    }
}
