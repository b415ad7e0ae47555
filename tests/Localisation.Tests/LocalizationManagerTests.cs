using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

public sealed class LocalizationManagerTests
{
    [Theory]
    [InlineData(LocaleManagementPolicy.Manual, "en", "en fr", "en fr")]
    [InlineData(LocaleManagementPolicy.ManualCascade, "en", "en fr", "en fr")]
    [InlineData(LocaleManagementPolicy.AutoCascade, "en", "en fr", "en")]
    public void LocaleManagementPolicy_decides_which_locales_are_loaded(LocaleManagementPolicy policy, string first, string inFrench, string again)
    {
        using var languages = new TestLanguages("a=A", "b=B", policy);
        Assert.Equal(first, Loaded());
        languages.SetLanguage("fr");
        Assert.Equal(inFrench, Loaded());
        languages.SetLanguage("en");
        Assert.Equal(again, Loaded());

        string Loaded() => string.Join(" ", new[] { languages.English, languages.French }.Where(languages.Values.IsLocaleLoaded));
    }

    [Fact]
    public void Manual_policy_loads_base_locale_only_on_request()
    {
        using var languages = new TestLanguages("base=Base", "own=Own", LocaleManagementPolicy.Manual);
        languages.Values.Unload(languages.English);
        languages.SetLanguage("fr");
        Assert.False(languages.Values.ContainsKey(typeof(string), "base", languages.French));
        languages.Game.RunOnMainThread(() => languages.Values.Load(languages.English));
        Assert.Equal("Base", languages.Values.Get<string>("base"));
    }

    [Fact]
    public void Value_is_looked_up_in_locale_then_in_its_base_locales()
    {
        using var languages = new TestLanguages("both=English\nbase=Base", "both=French\nown=Own");
        languages.SetLanguage("fr");
        Assert.Equal(("French", "Base"), (languages.Values.Get<string>("both"), languages.Values.Get<string>("base")));
        Assert.Equal("English", languages.Values.Get<string>("both", languages.English));
        Assert.False(languages.Values.ContainsKey(typeof(string), "own", languages.English));
        Assert.Null(languages.Values.GetObject("own", languages.English));
        Assert.Equal(["both", "own"], languages.Values.GetKeys(typeof(string), languages.French));
        var missing = Assert.Throws<ArgumentException>(() => languages.Values.Get<string>("own", languages.English));
        Assert.Equal("The key own was not found for locale en.", missing.Message);
    }

    /// <summary>Two files of a locale contain the same key. Once that is fixed, the locale loads normally.</summary>
    [Fact]
    public void Locale_that_fails_to_load_leaves_no_values()
    {
        using var languages = new TestLanguages("a=A", "b=B");
        var twin = new LocalizationModule("Twin", new LocalizationBundleEntry("fr", LocalizationBundleMode.Standard));
        languages.French.LocalizationModules.Add(twin);
        languages.SetLanguage("fr");
        Assert.Contains("fr can't be loaded", Assert.Single(languages.Game.Failures));
        Assert.Equal("A", languages.Values.Get<string>("a"));
        Assert.False(languages.Values.ContainsKey(typeof(string), "b", languages.French));
        languages.French.LocalizationModules.Remove(twin);
        languages.Game.RunOnMainThread(languages.Values.Load);
        Assert.Equal("B", languages.Values.Get<string>("b"));
    }

    [Fact]
    public void Glocale_chain_ends_if_base_locales_form_circle()
    {
        var (first, second) = (new Glocale("a"), new Glocale("b"));
        (first.BaseLocale, second.BaseLocale) = (second, first);
        Assert.Equal([first, second], first.Chain);
    }
}
