namespace Vela.Client;

public static partial class UtilsItem
{
    /// <summary>The name of an item in the colour of its level, as markup; empty for an id without a name.</summary>
    public static string GetColorName(string itemStr, int colorLv)
    {
        if (!TextManager.HasString(itemStr, TextManager.StringType.ItemName))
            return "";
        var color = TemplateManager.GetTemplateData<GameConstClientData>()?.GetTemplate($"ItemColor{(colorLv is >= 1 and <= 6 ? colorLv : 0)}", allowNull: true)?.sValue ?? "#FFFFFF";
        return $"<color={color}FF>{TextManager.GetString(itemStr, TextManager.StringType.ItemName)}</color>";
    }

    public static string GetColorName(int itemStr, int colorLv) => GetColorName(itemStr.ToString(), colorLv);
}
