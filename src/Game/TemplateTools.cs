namespace Launcher;

/// <summary>The commands for template authors. Each returns exit code 1 if it found a mistake.</summary>
static class TemplateTools
{
    const int PreviewHeight = 960;
    const string ContentPath = "content/";

    public static int Run(Options options, HostOptions host)
    {
        HashSet<string> reported = [];
        Log.ToConsole = false;
        Log.Written += (level, text, _) =>
        {
            if (level is LogLevel.Error or LogLevel.Exception) Report(text);
        };

        Host.Open(host with { HasWindow = options.Command == Command.Preview, IsStepped = true, Height = options.Height ?? PreviewHeight });
        foreach (string name in options.Arguments is [] ? Templates.Files : options.Arguments)
        {
            try
            {
                // Shell completion yields the whole path.
                RunFor(name.StartsWith(ContentPath) ? name[ContentPath.Length..] : name);
            }
            catch (TemplateException missing)
            {
                Report(missing.Message);
            }
        }

        Host.Close();
        return reported.Count > 0 ? 1 : 0;

        void RunFor(string name)
        {
            switch (options.Command)
            {
                case Command.Preview:
                    Preview(name);
                    break;

                case Command.Paths:
                    Console.WriteLine(string.Join('\n', Templates.Describe(Templates.Load(name))));
                    break;

                case Command.Check:
                    foreach (string mistake in Templates.Check(name)) Report(mistake);
                    break;
            }
        }

        void Report(string line)
        {
            lock (reported)
                if (reported.Add(line)) Console.Error.WriteLine(line);
        }
    }

    static void Preview(string name)
    {
        var sample = Sample.Show(name);
        for (int frame = 0; frame < Sample.FramesToSettle; frame++) Host.Step(1 / 30f);

        string picture = Path.Combine(Program.Home, "artifacts", "preview", $"{Sample.NameOf(name)}.png");
        Host.SavePicture(picture);
        Console.WriteLine(picture);
        sample.DestroyNow();
    }
}
