/*
 * Checks how languages are chosen, how their texts and sounds are loaded, and how components
 * follow a change of language. Most tests build a TestLanguages, which holds a game with an
 * English and a French locale, and take its texts as key=value strings. Bundles added later are
 * attached to a locale or offered by a provider, and count only after the values have been
 * unloaded and loaded again. The nested classes at the end are a provider and a localizer that the
 * tests register themselves.
 */
using System.Globalization;

namespace Pawnhollow.Tests;

public sealed class LocalisationTests
{
    [Fact]
    public void Playing_sound_restarts_in_new_language()
    {
        using var languages = new TestLanguages("", "");
        var game = languages.Game;
        var (english, french) = (Sound.Silence("hello"), Sound.Silence("bonjour"));
        game.Game.Content.Add(english.Name, english);
        game.Game.Content.Add(french.Name, french);
        AddSound(languages.English, english);
        AddSound(languages.French, french);
        // The English values are dropped and loaded again so that the module just added to that
        // locale is read.
        game.RunOnMainThread(() =>
        {
            languages.Values.Unload(languages.English);
            languages.Values.Load();
        });
        // The device is wrapped before the source exists, so each sound that it plays is recorded.
        var device = new CountingDevice(game.Game.Sounds.Device);
        game.Game.Sounds.Device = device;
        var source = new SoundSource { Loop = true };
        // The localizer ties the field Sound to the key Hello, which has a different sound in each
        // language.
        game.Add(new GameObject("King", source, new AudioSourceClipLocalizer(), new Localizer { { "Sound", "Hello" } }));
        languages.SetLanguage("fr");
        // A change of language swaps the sound of a silent source but does not start it. Only a
        // source that is playing is restarted, as the second change shows.
        Assert.Empty(device.Played);
        game.RunOnMainThread(source.Play);
        languages.SetLanguage("en");
        Assert.Equal(["bonjour", "hello"], device.Played);

        // Both languages use the key Hello. The bundle is stored under the name of the sound but
        // as an ILocalizationBundle, and the module entry finds it by that name.
        void AddSound(Glocale locale, Sound sound)
        {
            game.Game.Content.Add<ILocalizationBundle>(sound.Name, new LocalizationBundle<Sound>(sound.Name) { { "Hello", sound } });
            locale.LocalizationModules.Add(new LocalizationModule("Sounds", new LocalizationBundleEntry(sound.Name, LocalizationBundleMode.Standard)));
        }
    }

    [Fact]
    public void LocaleManager_selects_language_by_culture()
    {
        using var languages = new TestLanguages("", "");
        var manager = languages.Manager;
        languages.Game.RunOnMainThread(() => manager.SetLocale("fr"));
        manager.SetDefaultLocaleUI(CultureInfo.GetCultureInfo("fr"));
        // The current locale was set by name and the default one by culture; both lead to the same
        // French object.
        Assert.Equal((languages.French, languages.French), (manager.CurrentLocale, manager.DefaultLocaleUI));
        // An unknown language is refused rather than replaced by a default, and the message tells
        // whether a name or a culture was given.
        Assert.Equal("The given locale name (de) does not correspond to any existing locale",
            Assert.Throws<ArgumentOutOfRangeException>(() => manager.SetLocale("de")).Message);
        Assert.Equal("The given culture info (de) does not correspond to any existing locale",
            Assert.Throws<ArgumentOutOfRangeException>(() => manager.SetDefaultLocale(CultureInfo.GetCultureInfo("de"))).Message);
    }

    [Fact]
    public void Module_provider_added_at_runtime_provides_texts()
    {
        using var languages = new TestLanguages("a=A", "");
        languages.Game.Game.Content.Add<ILocalizationBundle>("more", new LocalizationBundle<string>("more") { { "b", "B" } });
        var provider = new ModuleProvider();
        languages.Values.RegisterModuleProvider(provider);
        // Registering the same provider twice is an error, so its modules cannot be added twice.
        Assert.Throws<ArgumentException>(() => languages.Values.RegisterModuleProvider(provider));
        languages.Game.RunOnMainThread(() =>
        {
            languages.Values.Unload(languages.English);
            languages.Values.Load();
        });
        // The text a comes from the locale itself and b from the provider, and the keys of English
        // list both.
        Assert.Equal(("A", "B"), (languages.Values.Get<string>("a"), languages.Values.Get<string>("b")));
        Assert.Equal(["a", "b"], languages.Values.GetKeys(languages.English));
    }

    [Fact]
    public void LanguageDependantFontSize_changes_with_language()
    {
        using var languages = new TestLanguages("", "");
        var label = new Label("Hello");
        languages.Game.Add(new Canvas { label.With(new LanguageDependantFontSize()) });
        // The test sets no size itself: 13 applies while English is current and 8 after the change
        // to French.
        Assert.Equal(13, label.FontSize);
        languages.SetLanguage("fr");
        Assert.Equal(8, label.FontSize);
    }

    [Fact]
    public void HasCircularDependencies_detects_cycle_of_locales()
    {
        // Each locale is the base of the other, so following the bases from a leads to b and back
        // to a.
        var (first, second) = (new Glocale("a"), new Glocale("b"));
        (first.BaseLocale, second.BaseLocale) = (second, first);
        Assert.True(LocalizationUtils.HasCircularDependencies(first, second));
        // The chain from b runs in a circle but does not reach c, so the answer is false. The
        // search must still end instead of following a and b for ever.
        Assert.False(LocalizationUtils.HasCircularDependencies(new Glocale("c"), second));
    }

    [Fact]
    public void GetLocalizableFields_lists_fields_of_component()
    {
        Assert.Equal(["Text", "Font"], LocalizationUtils.GetLocalizableFields(typeof(Label)));
        // A type that is no component is refused rather than given an empty list.
        Assert.Throws<ArgumentException>(() => LocalizationUtils.GetLocalizableFields(typeof(Glocale)));
        // Names and display names are parallel lists, so the index found in one is used in the
        // other. A missing fr-CA would give index -1 and fail here.
        Assert.Equal(CultureInfo.GetCultureInfo("fr-CA").DisplayName, CultureInfoUtils.AvailableSpecificCultureDisplayNames[
            CultureInfoUtils.AvailableSpecificCultureNames.ToList().IndexOf("fr-CA")]);
    }

    [Fact]
    public void LocalizationUtils_finds_bundle_of_value_type()
    {
        using var languages = new TestLanguages("", "");
        var services = languages.Game.Game.Services;
        Assert.Equal(typeof(LocalizationBundle<Picture>), LocalizationUtils.GetLocalizationBundleType("Picture"));
        // The type name is matched with its case, so picture in lower case finds nothing.
        Assert.Null(LocalizationUtils.GetLocalizationBundleType("picture"));
        var format = Assert.Single(LocalizationUtils.GetSupportedExternalBundleFormats(typeof(string), services));
        Assert.Equal(typeof(LocalizationBundle<string>), LocalizationUtils.GetSupportedExternalBundleType(format, services));
        Assert.Throws<KeyNotFoundException>(() => LocalizationUtils.GetSupportedExternalBundleType("xml", services));
    }

    [Fact]
    public void WeakObjectReference_looks_up_resource_on_access()
    {
        using var game = new TestGame();
        // The reference is created before the sound exists. The first null must not be remembered,
        // or the second access would fail to find it.
        var reference = new WeakObjectReference<Sound>(game.Game.Content, "hello");
        Assert.Null(reference.Resource);
        game.Game.Content.Add("hello", Sound.Silence("hello"));
        Assert.Equal("hello", reference.Resource?.Name);
    }

    [Fact]
    public void ComponentLocalizers_calls_localizers_of_component_type()
    {
        using var game = new TestGame();
        var (company, label) = (new RecordingLocalizer(), new Label());
        var localizers = new ComponentLocalizers();
        localizers.Register(company);
        localizers.BeforeLocalize(new Localizer(), label);
        // A text field is not the registered component type, so this call is not passed on. Of the
        // four calls, only two are recorded: the last comes after Unregister.
        localizers.AfterLocalize(new Localizer(), new TextField());
        localizers.AfterLocalize(new Localizer(), label);
        localizers.Unregister(company);
        localizers.BeforeLocalize(new Localizer(), label);
        Assert.Equal(["before", "after"], company.Calls);
    }

    /// <summary>
    /// Offers the same module for every locale, whichever one is asked for.
    /// </summary>
    private sealed class ModuleProvider : ILocalizationModuleProvider
    {
        public IEnumerable<LocalizationModule> GetLocalizationModules(Glocale locale) =>
            [new("More", new LocalizationBundleEntry("more", LocalizationBundleMode.Standard))];
    }

    private sealed class RecordingLocalizer : IComponentLocalizer
    {
        public List<string> Calls { get; } = [];

        public Type ComponentType => typeof(Label);

        public void BeforeLocalize(Localizer localizer, Component component) => Calls.Add("before");

        public void AfterLocalize(Localizer localizer, Component component) => Calls.Add("after");
    }
}
