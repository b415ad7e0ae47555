namespace Pawnhollow.Galleries;

/// <summary>Shows the profile cards, with controls for their save slots in the same columns below.</summary>
internal sealed class FirstChildrenDesk : Group
{
    private const int Places = 4;
    private const float Wide = 284;

    private readonly Row cards = new Row(16, "Cards").Aligned(Anchor.Left);
    private readonly ProfileManagementView view;
    private readonly LegacyProfileTester tester;

    [Inject] private readonly LegacyProfileManager profiles = null!;
    [Inject] private readonly Screens screens = null!;

    public FirstChildrenDesk() : base("Desk")
    {
        view = new ProfileManagementView(cards, MakeCard,
            () => Paper("Free").Holding(new Button(icon: "plus", name: "add", clicked: Add).At(Anchor.Middle)));
        var places = new Row(16, "Places");
        Element[] displayed = [.. Enumerable.Range(0, Places).Select(MakePlace)];
        var (label, data) = (new Label(fontSize: 24) { UsesTextFont = true, SmallestSize = 16 }, new TextField(name: "data"));
        tester = new LegacyProfileTester { SaveSlotLabel = label, DataSaved = data, ProfilesDisplayed = displayed };
        this.With(view, tester).Holding(
            cards.Sized(Places * (Wide + 16) - 16, 230).At(Anchor.Top, 0, 40),
            places.Holding(displayed).At(Anchor.Top, 0, 300),
            label.Sized(1184, 40).At(Anchor.Bottom, 0, 150),
            new Row(24, "Data")
            {
                data.Sized(360, 72), new Button("answer-gold", text: "Save", name: "save", clicked: () => Try(tester.Save)),
                new Button(text: "Add a place", name: "add place", clicked: () => Try(tester.AddSaveSlotOnCurrentProfile)),
                new Button(text: "Take it away", name: "remove place", clicked: () => Try(RemovePlace)),
            }.At(Anchor.Bottom, 0, 50));
    }

    protected override void OnStarted() => tester.Refreshed += () => view.Init(profiles);

    private static Image Paper(string name) => new Image("paper", name).Sized(Wide, 230);

    private LegacyProfileView MakeCard()
    {
        var (name, date) = (new Label(fontSize: 34) { SmallestSize = 18 }, new Label(fontSize: 20) { UsesTextFont = true });
        var card = new LegacyProfileView { NameField = name, CreationDate = date };
        Paper("Card").With(card).Holding(
            name.Sized(Wide - 40, 44).At(Anchor.Top, 0, 26), date.Sized(Wide - 40, 28).At(Anchor.Top, 0, 74),
            new Row(10, "Buttons")
            {
                Small("edit", () => _ = Run(() => Rename(card))), Small("plus", () => Try(card.AddSaveSlot)), Small("trash", () => Try(card.Delete)),
            }.At(Anchor.Bottom, 0, 28));
        return card;
    }

    /// <summary>
    /// Creates the controls below a profile card: four save slots and a play button. A panel covers them while there is no profile.
    /// </summary>
    private Element MakePlace(int child)
    {
        var place = new Image("panel", $"place {child}").Sized(Wide, 184);
        for (var slot = 0; slot < Places; slot++)
        {
            var number = slot;
            place.Add(new Group($"slot {slot}").Sized(56, 60).At(Anchor.TopLeft, 24 + slot * 60, 26).Holding(
                new Button(icon: "star", name: $"use {child} {slot}", clicked: () => Try(() => Use(child, number))).Sized(52, 55).At(Anchor.Middle),
                new Image("place-empty").Sized(52, 52).At(Anchor.Middle)));
        }
        place.Holding(
            new Row(12, "Buttons")
            {
                new Button(text: "Play", name: $"play {child}", clicked: () => Try(() => tester.LoadProfile((uint)child))).Sized(140, 60),
                new Button(icon: "close", name: $"remove {child}", clicked: () => Try(() => tester.RemoveProfileAt((uint)child))).Sized(58, 61),
            }.At(Anchor.Bottom, 0, 28),
            new Image("panel", "nobody") { Solid = true }.Fill());
        return place;
    }

    private static Button Small(string icon, Action clicked) => new Button(icon: icon, clicked: clicked).Sized(68, 71);

    private void Use(int child, int slot)
    {
        tester.LoadProfile((uint)child);
        tester.LoadSaveSlotOnCurrentProfile((uint)slot);
    }

    private void RemovePlace() => tester.RemoveSaveSlotOnCurrentProfile(profiles.CurrentProfile!.CurrentSlotIndex);

    private async Task Rename(LegacyProfileView card)
    {
        if (await screens.Ask(new NameQuestion(card.Profile.Name, [])) is not { } name) return;
        card.Rename(name);
        tester.Refresh();
    }

    private void Add() => Try(tester.CreateProfile);

    /// <summary>
    /// Runs an action of a button and refreshes the display. If it fails, shows the error in place of the active profile.
    /// </summary>
    private void Try(Action action)
    {
        try
        {
            action();
            tester.Refresh();
        }
        catch (LegacyProfileException exception)
        {
            tester.SaveSlotLabel.Text = exception.Message;
        }
    }
}
