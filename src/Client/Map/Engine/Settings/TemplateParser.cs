using System.Text;

namespace Skeln.Map;

/// <summary>Replaces names between dollar signs in a text with their values. Names without a value are removed.</summary>
public sealed class TemplateParser
{
    readonly Dictionary<string, string> replacements = [];
    string input = "";

    public void SetInput(string input) => this.input = input;

    /// <summary>The value stays for later texts.</summary>
    public void SetReplacement(string name, string value) => replacements[name] = value;

    /// <exception cref="FormatException">The dollar sign after a name is missing.</exception>
    public string Generate()
    {
        string[] parts = input.Split('$');
        if (parts.Length % 2 == 0) throw new FormatException("A \"$\" has no matching one.");

        var text = new StringBuilder();
        for (int i = 0; i < parts.Length; i++)
            text.Append(i % 2 == 0 ? parts[i] : replacements.GetValueOrDefault(parts[i]));
        return text.ToString();
    }
}
