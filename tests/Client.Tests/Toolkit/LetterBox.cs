namespace Client.Tests;

/// <summary>The sample list with collapsible sections. Each letter has a link with its own number.</summary>
static class LetterBox
{
    const int Sections = 6, LettersPerSection = 20;

    public static SkelnLoopListView Open(WindowStage stage, Action<string>? onLink = null)
    {
        var list = stage.OpenTemplate("Samples/Letters").Get<SkelnLoopListView>("Root/List");
        var tree = new TreeViewItemCountMgr();
        for (int i = 0; i < Sections; i++) tree.AddTreeItem(LettersPerSection, isExpand: true);
        Fill(resetPos: true);
        stage.Settle();
        return list;

        void Fill(bool resetPos) => list.SetItems(tree.GetTotalItemAndChildCount(), (_, index) => NewRow(index), resetPos);

        SkelnLoopListViewItem NewRow(int index)
        {
            var section = tree.QueryTreeItemByTotalIndex(index)!;
            if (section.IsChild(index))
                return NewLetter(section.mTreeItemIndex * LettersPerSection + section.GetChildIndex(index));

            var row = list.NewListViewItem("Section")!;
            row.SceneObject.Get<Text>("Name").Value = $"{section.mTreeItemIndex + 1}";
            row.SceneObject.OnClick(() => Fold(section.mTreeItemIndex));
            return row;
        }

        SkelnLoopListViewItem NewLetter(int number)
        {
            var row = list.NewListViewItem("Letter")!;
            var words = row.SceneObject.Get<SkelnRichText>("Words");
            words.Value = string.Concat(Enumerable.Repeat("The harvest is in [1#Sun]. ", 1 + number % 5)) + $"[-1#letter {number}]";
            words.OnHrefClick = (name, _) => onLink?.Invoke(name);
            return row;
        }

        void Fold(int section)
        {
            tree.ToggleItemExpand(section);
            Fill(resetPos: false);
        }
    }
}
