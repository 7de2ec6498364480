namespace Vela.Client;

public static partial class MessageHandler // what the player does with items
{
    /// <summary>Gets each item that the player has received.</summary>
    public static readonly UserDelegate newItemDelegate = new();

    const int Bag = DataViewRecordNameDefine.VIEWPORT_ITEM_BOX;

    static bool SendToolBox(PackageUpdateType what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, [(int)what, .. args]);

    /// <summary>Uses pieces of a stack. Before one raises the experience of kills in another way than now, the player is asked.</summary>
    public static void OnLogicUseItem(string uid, int num)
    {
        var now = 0f;
        ObjectManager.mRole?.mDataObject?.QueryPropFloat("ItemKNExpRate", ref now);
        if (now <= 0 || ObjectManager.mRole!.GetItemByUID(uid)?.itemInfo is not { iItemType: (int)ItemInfoType.ExpUp } info || ObjectManager.mRole.GetExpUpRateByID(info.strID) == now)
            Use();
        else
            SystemPrompt.ShowMsgBox(Local("47"), Local("541"), PromptType.Style.CANCEL_OK, _ => Use());

        void Use() => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, uid, num, Bag, 0);
    }

    /// <summary>Opens a package that lets the player choose.</summary>
    public static void OnLogicUseSelectedItem(string uid, int num, string packageID) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, uid, num, Bag, 1, packageID);

    public static void OnLogicSellItem(string uid, int num) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_SELL, uid, num, Bag);
    public static void OnLogicSellAll() => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_AUTO_SALE);

    /// <summary>Moves pieces of the temporary bag into the bag.</summary>
    public static void OnLogicFetchItems(IEnumerable<int> positions) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX, [.. positions]);

    /// <summary>Buys places of the bag, up to this one.</summary>
    public static void OnLogicUnlockBag(int slot) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_UNLOCK, slot, Bag);

    /// <summary>Has a container tidied.</summary>
    public static void OnLogicArrange(int viewId) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_ARRANGE, viewId);

    /// <summary>Moves a piece: to wear it, for one.</summary>
    public static void OnLogicMoveItem(int fromView, int fromSlot, int toView, int toSlot) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, fromView, fromSlot, toView, toSlot);

    /// <param name="type">0 to sell, 1 to devour.</param>
    /// <param name="isAuto">1 has what comes into the bag treated so.</param>
    public static void OnLogicSetAuto(int type, int isAuto) => SendToolBox(PackageUpdateType.TOOL_BOX_SUBMSG_SET_AUTO_INFO, type, isAuto);

    /// <param name="id">Of the item; "id-quality" for equipment.</param>
    public static void OnLogicPickUp(string id, int num)
    {
        var parts = id.Split('-');
        if (!UIManager.IsMainPanelCovered && UtilsItem.GetItemInfo(parts[0], TemplateUtilTools.IntParse(parts.ElementAtOrDefault(1))) is { } info) // over a page it would have no bag to fly to
            newItemDelegate.ExecuteCalls([new PackDataViewBaseItem { itemInfo = info }]);
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PICK_UP_DROP_ITEM, [id, num]);
    }

    /// <summary>Has something made; the list says what and of what.</summary>
    public static void OnLogicComposeItem(ValueList varList)
    {
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_COMPOSE_ITEM, [varList]);
        varList.Release();
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ITEM_COMPOSE)]
    static void OnMsgComposeResult(int id, ValueList args, object? context)
    {
        const int made = 170001, failed = 170002;
        var isMade = args.GetInt32(0, 0) == 1;
        SystemText.ShowNoneSystemText(isMade ? made : failed, null);
        OnComposed(isMade);
    }

    /// <summary>The next one of a series may follow a success.</summary>
    static partial void OnComposed(bool isMade);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_JEWEL_INLAY)]
    static void OnMsgGemComposeResult(int id, ValueList args, object? context)
    {
        if (args.GetInt32(0, 0) == 1)
            SystemText.ShowdItemSystemText(args.GetString(1, ""), args.GetInt32(2, 0));
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND)]
    static void OnFastUseItem(int id, ValueList args, object? context)
    {
        const int rewards = 1, newPiece = 2, gotItem = 7035;
        switch (args.GetInt32(0, 0))
        {
            case rewards:
                RewardPanel.ShowAward(bTask: false, "", ReadRewards(args), bTween: true);
                break;
            case newPiece:
                var item = args.GetString(1, "");
                var detail = args.GetInt32(UtilsItem.GetItemInfo(item, 0) is { IsEquip: true } ? 4 : 3, 0);
                SystemText.ShowNoneSystemText(gotItem, [$"{item}-{detail}"]);
                OfferFastUse(args.GetString(2, ""));
                break;
        }
    }

    /// <summary>Names of items, currencies or experience, each with a number: the quality of equipment, the amount of all else.</summary>
    static List<PackDataViewBaseItem> ReadRewards(ValueList args)
    {
        const int first = 2, valuesOfEach = 3;
        var rewards = new List<PackDataViewBaseItem>();
        for (var at = first; at + valuesOfEach <= args.GetCount() && rewards.Count < args.GetInt32(1, 0); at += valuesOfEach)
        {
            var number = args.GetInt32(at + 2, 0);
            if (UtilsItem.GetNamed(args.GetString(at, ""), number) is { } info)
                rewards.Add(new() { itemInfo = info, stackNumber = info.IsEquip ? 0 : number });
        }
        return rewards;
    }

    /// <summary>Asks whether the player wants to use a piece of the bag at once.</summary>
    static void OfferFastUse(string uid)
    {
        if (ObjectManager.mRole is { } role && role.GetPackageItemData().GetPackItemByUid(uid) is { } item)
            role.RefreshFastUse(item);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX)]
    static void OnMsgPackage(int id, ValueList args, object? context)
    {
        const int nothingDone = 190000, done = 180212; // each is followed by the text for devouring
        switch ((PackageUpdateType)args.GetInt32(0, 0))
        {
            case PackageUpdateType.TOOL_BOX_SUBMSG_ARRANGE when ObjectManager.mRole is { } role:
                role.isClearUp = false;
                role.OnPackDataUpdataCallBack(UpdataType.REMOVE, null, null);
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM:
                OfferFastUse(args.GetString(1, ""));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX when args.GetInt32(1, 0) == 0:
                var moved = args.GetInt32(2, 0);
                Notices.Ask(NoticeKind.Got, () => SystemPrompt.ShowMsgBox(Local("TempKnapsackPanel_NoMoveTitleText"), Local("TempKnapsackPanel_SuccessMoveTex", moved)));
                break;
            case PackageUpdateType.TOOL_BOX_SUBMSG_AUTO_SUC:
                var (devoured, amount) = (args.GetInt32(1, 0) != 0 ? 1 : 0, args.GetInt64(2, 0));
                SystemText.ShowNoneSystemText((amount < 1 ? nothingDone : done) + devoured, amount < 1 ? null : [amount]);
                break;
        }
    }
}
