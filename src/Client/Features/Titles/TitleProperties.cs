using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>Lines that say what titles add to the role.</summary>
static class TitleProperties
{
    const int Lines = 8;
    const string Line = "277";

    /// <summary>Fills the texts of this name and a number from 1. False when there is nothing to say.</summary>
    public static bool Show(UICommonBind names, string line, BasePropTpl? pack)
    {
        var properties = pack?.GetPropsListWithoutZero().Take(Lines).ToArray() ?? [];
        for (var i = 0; i < Lines; i++)
        {
            var text = names.Get<Text>($"{line}{i + 1}")!;
            text.sceneObject.SetActive(i < properties.Length);
            if (i < properties.Length)
                text.text = GetString(Line, StringType.CommonLocal, [GetString(properties[i].Key, StringType.CommonLocal), UtilsProp.GetPorpValueStr(properties[i].Key, properties[i].Value)]);
        }
        return properties.Length > 0;
    }
}
