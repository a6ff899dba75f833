namespace LocalServer;

/// <summary>
/// Neighbours answer letters from players within half a minute, in a few words. One of those who talk in the World room also writes first,
/// once, to each player who has been there.
/// </summary>
sealed class NeighbourPenFeature(World world, PeopleFeature people, MailFeature mail, TalkFeature talk)
{
    /// <summary>In seconds: how long it takes a neighbour to answer. The maximum is exclusive.</summary>
    const int MinDelay = 6, MaxDelay = 18;

    /// <summary>How long after welcoming the player in the chat a neighbour writes first.</summary>
    const int SecondsAfterChat = 180;

    static readonly string[]
        thanksReplies = ["Letter_answer_thanks_1", "Letter_answer_thanks_2"],
        questionReplies = ["Letter_answer_question_1", "Letter_answer_question_2"],
        defaultReplies = ["Letter_answer_1", "Letter_answer_2", "Letter_answer_3"],
        raiderReplies = ["Neighbour_raided_01", "Neighbour_raided_02", "Neighbour_raided_03"];

    /// <summary>Words and characters by which neighbours recognise thanks and questions.</summary>
    static readonly string[] thanks = ["thank", "谢"], questions = ["?", "？"];

    public void OnEnteredChat(Player player, EnteredChat _) =>
        player.Schedule(new NeighbourWritesFirst(), player.Now.AddSeconds(SecondsAfterChat));

    public void OnDue(Player player, NeighbourWritesFirst _)
    {
        var regulars = talk.Regulars;
        var regular = regulars[FixedDice.TakeTurns(regulars.Count, player.Id)];
        var writer = people.FindPerson(regular.Id)!.Info;
        var title = LetterArg.Text("Letter_seen_in_chat");
        var text = LetterArg.Text("Letter_seen_in_chat_text");
        mail.Deliver(player, MailFeature.PersonalLetter(writer, title, text));
    }

    public void OnWritten(Player player, WrittenToNeighbour letter)
    {
        bool isRaider = world.Alliances.Peek<WarRecords>().HasGrudge(letter.NeighbourId, player.Id, player.NowMilliseconds);
        var lines = isRaider ? raiderReplies
            : Mentions(thanks) ? thanksReplies
            : Mentions(questions) ? questionReplies
            : defaultReplies;
        string answer = lines[player.Random.Next(lines.Length)];
        int delay = player.Random.Next(MinDelay, MaxDelay);
        player.Schedule(new NeighbourAnswers(letter.NeighbourId, letter.Title, answer), player.Now.AddSeconds(delay));

        bool Mentions(string[] signs) => signs.Any(sign => letter.Text.Contains(sign, StringComparison.OrdinalIgnoreCase));
    }

    public void OnDue(Player player, NeighbourAnswers answer)
    {
        if (people.FindPerson(answer.NeighbourId) is { } neighbour)
            mail.Deliver(player, MailFeature.PersonalLetter(neighbour.Info, answer.Title, LetterArg.Text(answer.TextKey)));
    }
}

sealed record WrittenToNeighbour(long NeighbourId, string Title, string Text) : PlayerEvent;

sealed record NeighbourWritesFirst : PlayerEvent;

sealed record NeighbourAnswers(long NeighbourId, string Title, string TextKey) : PlayerEvent;
