using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>Whether an element is fed once, or with all that there is.</summary>
public enum ElementUpgradeCallType { CLICK, AUTO }

public static partial class MessageHandler // what grows beside the role
{
    const int FeedElement = 0, ElementWasFed = 0;

    /// <param name="num">1 for a click, otherwise how many of the first thing that it costs.</param>
    public static bool OnElementUpgrade(ElementType nType, int num, ElementUpgradeCallType callType) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, [FeedElement, (int)nType, (int)callType, num]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ELEMENT)]
    static void OnMsgElement(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) == ElementWasFed)
            Instance.Get<ElementDataView>()!.CallUpgradeDelegate();
    }
}

public partial class CRoleObject
{
    public ElementItem? GetElementByType(ElementType type) => Instance.Get<ElementDataView>()!.GetElementByType(type);

    /// <summary>Presents a look of an element, with what its step gives.</summary>
    public static void OpenServantCommonShow(int id, ElementItem? element)
    {
        var pack = element?.GetStepBySkinID(id) is > 0 and var step ? element.GetStepPack(step) : null;
        CommonShowPanel.Show(new()
        {
            modelID = id,
            resourcePath = UtilTools.GetResourceAssetPath((ushort)id),
            strName = GetString(id, StringType.ElementSkinName),
            strDesc = GetString(id, StringType.FashionDec),
            strBtnName = GetString("573", StringType.CommonLocal),
            time = 10,
            fightValue = pack is null ? 0 : UtilsProp.GetBattleAbility(pack, 1),
            dicPorps = pack?.GetPropsListWithoutZero(),
        });
    }
}
