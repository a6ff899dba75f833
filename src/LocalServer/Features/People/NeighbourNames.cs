namespace LocalServer;

static class NeighbourNames
{
    /// <summary>Names of all neighbours, as varied as those that players choose.</summary>
    public static readonly IReadOnlyList<string> All =
    [
        .. """
            星河入梦, Castle_Carl, Granny Oak, Cosima, Maud Fairwind, KnightShift, Uncle Wren, NoobSlayer9, 阿福说书, Greywater, Miller Joe
            西瓜大王, halfpenny, Weimin, Sir Cabbage, Shy Sheila, Copperpot, onemoreturn, Quill, 月半弯, MrPickles, 北风吹, 听雨楼主
            灯火明月, Pavel73, Aldous, Dizzy Dirk, Alder, afterdinner, Garrick, Leo Lamb, Siege_Sally, Babushka, Cyril Cole, Lioba
            Mister Fox, Ulrich, Thiago10, Rolf_84, Ember, Bold Bea, Hazel, Bertram, 老船长, Yolanda, Lena_04, Medlar, Late Larry, moonpie
            Jun_2008, tinwhistle, Burdock, Ignaz, Tansy, Sigurd, Flora Finch, Brave Benno, 江湖小虾, Merten, Merry Merle, Blackthorn
            Juniper, Bettina, Redcurrant, Moat_Monster, Jean le Loup, Xiaolong66, Ines_17, Quentin, 六月飞霜, mudlark, GGwellplayed
            风雪夜归人, Ironkettle, Frieda, Ivo Ink, 千里走单骑, Aylin, Whitecap, Duke of Nowhere, Karla Kerr, 海边的风, Tobin, 剑已封鞘
            TinCanTim, Mika2001, Norbert, Goldfinch, 木头人, Signor Zucca, Cousin Pip, 好大一棵树, 花椒不麻, Petra, Teasel, Big Agatha
            Early Ella, BrbDinner, Stonebread, 点灯人, Snowdrift, Zoe1234, Dietmar, Henrike, 城南旧事, 糯米团子, ArrowToTheToe, Berta Bell
            Alwin, Yarrow, Brother Ash, Lazy Linus, Sleepy Sven, Driftwood, Georg Gale, 小桥流水, coldsoup, Rowan, Captain Moth, slowpoke
            半碗米饭, 一叶知秋, 守城老兵, Flint, Clever Cleo, 不吃香菜, Grumpy Gus, oldboots, Clover, Viveka, Moonraker, Xaver, Mor Inga
            一只橘猫, 长安一片月, Rasmus, Mad Marta, SirLostALot, Rook, Silverspoon, Greta2, Klaas, 月下渔夫, Pan Tomek, Edmund, 红烧鱼
            沙洲白鹤, Queen Bee, Herr Krause, Gunnar, 独行侠客, Oakenshoe, Bracken, Don Melon, Nettle, Piers, Capitaine Flop, Hungry Hans
            ItsMeIvy, nightowl, Odette, Mossback, Jona Jay, 晚来天欲雪, Windfall, Lark, 山里人, Foxglove, Firefly, Little John, Elspeth
            Old Barnaby, Oleg, Sloe, Svenja, Starling, Somchai, Kleiner Muck, Mina Marsh, Hedgerow, paperhat, Frau Holle
            RookieRook, Marek11
            爱喝茶的熊, Wild Rosie, Piet1956, 糖葫芦, Lady Plum, Ilja, Fenwick, justwatching, Finn_42, Comfrey, LordOfTheFries, Baron Nutmeg
            Tall Grete, Nadja, Hanna Hill, Quince, Emil Ebb, Kasimir21, Runa, tealeaf, Dom Tomate, Doctor Soup, 青竹客, 春眠不觉晓, 铁匠阿福
            TheRealBob, PancakeKnight, Ophelia, Konrad, Fabrice, Hugo365, Branka, Jadwiga, Quiet Tom, 老王卖瓜, Wilmot, Casimir, Jolly Jens
            Yuki555, Nonna Rosa, Perrin, lostsock, Budi Santoso, 白云飞, El Molinero, Theodora, Linden, 南山老人, Mei Mei, Brambleton
            Wendel, breadandbutter, Prof_Pudding, Oskar85, lastcandle, Dad_of_three, anna_k3, La Capitana, Hailstone, Wallflower, Emre_06
            放羊的星星, 两袖清风, Happy Harald, sundayking, Hedwig, Sorrel, Magnus, King Otto, Bilberry, 小灯笼, Rusty Rob, Grand Marcel
            Hobb, 石头剪子布, Der Dicke, Ottilie, Ursel, Dagny, Ansel, Thunderboots, 三更天, Joris7, Tess99, 铁皮水壶, Gustav, Nessa, Corin
            redkite, sleepybear, Heather, rainyday, Madame Moon, bluejay12, Onkel Bo, Dora1990, 东门守卫, Lucky Lotte, Jorun, Isolde, Haruka
            夜读人, Torben, Senhor Lua, Zacharias, xAlarichx, Tio Nico, 大风车, Bram77, Aunt Hilda, Alba Stern, Damson, Thistle, Ludmila
            Petit Louis, Dina Dale
            """.Split([',', '\n'], StringSplitOptions.TrimEntries),
    ];
}
