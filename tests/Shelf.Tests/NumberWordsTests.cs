/*
 * Checks the spelling of whole numbers by language and gender. Each data row packs several cases
 * into one string, separated by bars, and the test splits them and compares them one by one. A
 * null culture gives English, while en-GB and numbers outside the range of a language give a fixed
 * text instead of an exception.
 */
using System.Globalization;

namespace Pawnhollow.Tests;

public sealed class NumberWordsTests
{
    [Theory]
    [InlineData(null, "0 zero|7 seven|21 twenty-one|100 one hundred |105 one hundred and five|1000 one thousand |-3 minus three")]
    [InlineData(null, "1234567 one million two hundred and thirty-four thousand five hundred and sixty-seven")]
    [InlineData("fr-FR", "0 zéro|1 un|21 vingt-et-un|70 soixante-dix|71 soixante-et-onze|79 soixante-dix-neuf|80 quatre-vingts")]
    [InlineData("fr-FR", "81 quatre-vingt-un|90 quatre-vingt-dix|91 quatre-vingt-onze|100 cent|101 cent un|200 deux cents")]
    [InlineData("fr-FR", "999 neuf cent quatre-vingt-dix-neuf|1000 UnknowDigit|-5 UnknowDigit")]
    [InlineData("fr-FR", "1 une|81 quatre-vingt-une|71 soixante-et-onze|201 deux cent une", Gender.Feminine)]
    [InlineData("nb-NO", "1 en|18 atten|21 tjueen|38 trettiåtte|99 nittini|100 hundre|101 UnknowDigit|-1 UnknowDigit")]
    [InlineData("nb-NO", "1 ett|21 tjueett", Gender.Ett)]
    [InlineData("fi-FI", "0 nolla|10 kymmenen|11 yksitoista|20 kaksikymmentä|99 yhdeksänkymmentäyhdeksän|100 sata|101 UnknowDigit")]
    [InlineData("en-GB", "7 Unknow CultureInfo (7)")]
    public void ToWords_spells_out_number_in_language(string? culture, string expected, Gender gender = Gender.None)
    {
        foreach (var line in expected.Split('|'))
        {
            // Only the first space separates number and words. In "105 one hundred and five" it is
            // at 3, so the number is the first three characters and the words start at 4. A space
            // at the end, as after "one hundred ", is part of the expected result.
            var at = line.IndexOf(' ');
            var words = int.Parse(line[..at], CultureInfo.InvariantCulture).ToWords(culture is null ? null : CultureInfo.GetCultureInfo(culture), gender);
            Assert.Equal(line[(at + 1)..], words);
        }
    }
}
