using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class NameValidatorTests
{
    [Theory]
    [InlineData("Zoë 2 ⭐", null)]
    [InlineData("12345678901234567890", null)]
    [InlineData("123456789012345678901", "please-use-only-letters-and-numbers")]
    [InlineData("Anna-Lena", "please-use-only-letters-and-numbers")]
    [InlineData("", "NewProfile.NameMissing")]
    [InlineData("Mia", "profile-already-exists")]
    [InlineData("mia", null)]
    public void NameValidator_returns_problem_of_invalid_name(string name, string? problem) =>
        Assert.Equal(problem, NameValidator.ProblemOf(name, ["Liv", "Mia"]));

    [Theory]
    [InlineData("Maximiliane Theodora", "Maximiliane The…")]
    [InlineData("Maximiliane Theodora 2", "Maximiliane T… 2")]
    [InlineData("  Anna\n Lena ", "Anna Lena")]
    [InlineData("👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀", "👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀…")]
    public void Shorten_cuts_long_name_between_whole_characters(string name, string expected) => Assert.Equal(expected, NameValidator.Shorten(name));
}
