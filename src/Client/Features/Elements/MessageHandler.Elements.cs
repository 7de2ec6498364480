namespace Vela.Client;

/// <summary>Whether an element is fed once, or with all that there is.</summary>
public enum ElementUpgradeCallType { CLICK, AUTO }

public static partial class MessageHandler // what grows beside the role
{
    const int FeedElement = 0, FeedStone = 1, Exchange = 2;
    const int ElementWasFed = 0, ServantGotForm = 1;

    /// <param name="num">1 for a click, otherwise how many of the first thing that it costs.</param>
    public static bool OnElementUpgrade(ElementType nType, int num, ElementUpgradeCallType callType) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, [FeedElement, (int)nType, (int)callType, num]);

    /// <summary>An element takes in a soul stone: the one that can.</summary>
    public static bool OnElementAddSoul(string soulID) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, [FeedStone, soulID]);

    /// <summary>Gives things for a look of the servant: see <see cref="ElementItem.GetServantIDBySkin"/>.</summary>
    public static bool OnElementExchangeForm(int itemID) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, [Exchange, itemID]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ELEMENT)]
    static void OnMsgElement(int id, ValueList args, object? context)
    {
        switch (args.GetInt32(0, -1))
        {
            case ElementWasFed:
                Instance.Get<ElementDataView>()!.CallUpgradeDelegate();
                break;
            case ServantGotForm:
                RefreshServantForm();
                break;
        }
    }

    /// <summary>For the panel of servants, if it is loaded.</summary>
    static partial void RefreshServantForm();
}

public partial class CRoleObject
{
    public ElementItem? GetElementByType(ElementType type) => Instance.Get<ElementDataView>()!.GetElementByType(type);

    /// <summary>It has its first servant, who is to come along: once that is there, the player sees it from near.</summary>
    partial void FirstShowServant()
    {
        BindPropManager.BindProp(this, "ServantAvatar", OnServantAdd, FirstCall: true);
        WearFirst(ElementType.SERVANT_ELEMENT, MessageHandler.OnLogicEquipFashion);
    }

    /// <summary>Puts on the first look of an element, which may come a moment after the word of it.</summary>
    void WearFirst(ElementType type, Func<int, bool> ask)
    {
        var changes = Instance.Get<ElementDataView>()!.ElementDataViewDelegate;
        changes.AppendCalls(Look);
        Look(null);

        void Look(Args? args)
        {
            if (ObjectManager.mRole == this)
            {
                if (GetElementByType(type) is not { } element)
                    return;
                ask(element.CurStepSkin);
            }
            changes.RemoveCalls(Look);
        }
    }

    public void OnServantAdd(IGameSceneObject? sceneObj)
    {
        if (ReadInt("ServantAvatar") is not (> 0 and var servant))
            return;
        BindPropManager.UnBindProp(this, "ServantAvatar", OnServantAdd);
        OpenServantCommonShow(servant, GetElementByType(ElementType.SERVANT_ELEMENT));
    }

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
            strBtnName = Local("573"),
            time = 10,
            fightValue = pack is null ? 0 : UtilsProp.GetBattleAbility(pack, 1),
            dicPorps = pack?.GetPropsListWithoutZero(),
        });
    }
}
