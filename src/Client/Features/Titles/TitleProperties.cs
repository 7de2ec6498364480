namespace Vela.Client;

/// <summary>Lines that say what titles add to the role.</summary>
static class TitleProperties
{
    const int Lines = 8;
    const string Property = "277";

    /// <summary>Fills the texts of this name and a number from 1. False when there is nothing to say.</summary>
    public static bool Show(UICommonBind names, string line, BasePropTpl? pack)
    {
        var properties = pack?.GetPropsListWithoutZero().Take(Lines).ToArray() ?? [];
        for (var i = 0; i < Lines; i++)
        {
            var text = names.Get<Text>($"{line}{i + 1}")!;
            text.sceneObject.SetActive(i < properties.Length);
            if (i < properties.Length)
                text.text = Write(properties[i]);
        }
        return properties.Length > 0;
    }

    /// <summary>What brings least is had first.</summary>
    public static int Worth(TitleItemTpl title) => UtilsProp.GetBattleAbility(TitleItemData.GetPack(title.ID), 1);

    /// <summary>All of it in one line.</summary>
    public static string Line(BasePropTpl? pack) => string.Join("  ", (pack?.GetPropsListWithoutZero() ?? []).Select(Write));

    static string Write(KeyValuePair<string, int> property) =>
        Local(Property, Local(property.Key), UtilsProp.GetPorpValueStr(property.Key, property.Value));
}
