namespace Tables.Tests;

public class ContentTests
{
    [Fact]
    public void The_shipped_tables_contain_no_errors()
    {
        var faults = ContentCheck.Run(Repo.Content, ContentCheck.Declared.Keys);

        Assert.True(faults.Count == 0, $"{faults.Count} faults:\n{string.Join('\n', faults.Take(40))}");
    }

    [Fact]
    public void Columns_refer_only_to_existing_tables()
    {
        var targets = ContentCheck.Declared.Values.SelectMany(table => table.Fields).Select(field => field.Target)
            .Where(target => target is not ("" or "text") && !target.StartsWith("picture"));

        Assert.Empty(targets.SelectMany(target => target.Split('|')).Except(ContentCheck.Declared.Keys));
    }

    [Theory]
    [InlineData("CArmyDraw", "\tweight1\n", "\tweights\n", "header differs")]
    [InlineData("CArmyDraw", "\n2\t5\t", "\n1\t5\t", "line 11: the id '1'")]
    [InlineData("CArmyDraw", "\n2\t5\t", "\n2\tfive\t", "line 11, column 2 (stage)")]
    [InlineData("CArmyDraw", "\n2\t5\t", "\n2\t5.5\t", "line 11, stage: 5.5 loses its fraction")]
    [InlineData("CArmyDraw", "\n1\t1\t[101001,", "\n1\t1\t[999,", "line 10, card1: CArmy has no row 999")]
    [InlineData("CChapterQuest", "\tEra_task_stage\t", "\t\"Era_task_stage\"\t", "line 10, quest_des: a spreadsheet quoted")]
    [InlineData("CChapterQuest", "\tEra_task_stage\t", "\tNo_such_key\t", "cn.tsv lacks No_such_key")]
    [InlineData("CChapterQuest", "icon/dice", "icon/none", "there is no picture Art/icon/none.svg")]
    [InlineData("CChapterQuest", "icon/dice", "icon/gold", "has no link in EraTaskIcon")]
    [InlineData("CReward", "\"item\",\"id\":1031", "\"item\",\"id\":999", "view: CItem has no row 999")]
    [InlineData("CReward", "\"val\":", "\"vla\":", "view: CValTypId_isi has no key vla")]
    public void The_content_check_names_an_error_and_its_position(string rowClass, string sound, string broken, string expected)
    {
        using var content = new TempFolder();
        foreach (string part in new[] { "Art", "Assets/Res/i18n", "links.tsv" }) Link(content, part);
        foreach (var table in ContentCheck.Declared.Values.Where(table => table.ClassName != rowClass))
            Link(content, TableSchema.Folder + table.File);
        string file = TableSchema.Folder + ContentCheck.Declared[rowClass].File;
        File.WriteAllText(content[file], File.ReadAllText(Path.Combine(Repo.Content, file)).Replace(sound, broken));

        Assert.Contains(ContentCheck.Run(content.Path, [rowClass]), fault => fault.Contains(expected));
    }

    static void Link(TempFolder content, string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(content[path])!);
        File.CreateSymbolicLink(content[path], Path.Combine(Repo.Content, path));
    }
}
