/*
 * Keeps the lines of the current channel and shows them in a loop list whose cells come from two
 * pools, one for the player's own lines and one for the rest. ShowLines refills the list when a
 * channel is chosen, and ServerAdd appends what arrives later. The list asks Take for a cell, Fill
 * for its content and GiveBack to return it, all by index into mInfosList. While bLockScroll is
 * set, new lines leave the view where it is.
 */
namespace Vela.Client;

public partial class SubChatPanel // what was said
{
    const int MostLines = 512;
    const float LineEdge = 8;
    const string LeftPool = "Prefab_LeftChatItemU", RightPool = "Prefab_RightChatItemU";

    readonly List<ChatInfo> mInfosList = [];
    LoopList _list = null!;
    SceneObject leftChatItem = null!, rightChatItem = null!;

    /// <summary>The player reads what was said before: new lines don't move the list, and a switch says so.</summary>
    bool bLockScroll
    {
        get;
        set
        {
            // Set silently, as the toggle's own handler would set the lock again and, on release,
            // jump to the end.
            field = value;
            Child<UIToggle>("BtnUnlockLock").SetIsOnSilently(value);
        }
    }

    void InitLines()
    {
        _list = Child<LoopList>("ScrollRect");
        (leftChatItem, rightChatItem) = (Child("LeftChatItem"), Child("RightChatItem"));
        BindUIToggle(Child<UIToggle>("BtnUnlockLock"), isOn =>
        {
            bLockScroll = isOn;
            if (!isOn)
                ShowEnd();
        });
        _list.onValueChanged.Add(_ => LockAboveEnd());
    }

    /// <summary>The player has moved the list: away from its end, or back to it.</summary>
    void LockAboveEnd()
    {
        const float nearly = .5f;
        // Locks when the content is taller than the view and more than half a unit from the end:
        // with a height of 1000, position 0.0004 gives 0.4 and stays free, 0.01 gives 10 and
        // locks.
        if (_list.content is { } content && _list.enabled && mInfosList.Count > 0)
            bLockScroll = content.size.Y > ((UIRect)_list.transform).size.Y && _list.verticalNormalizedPosition * content.size.Y > nearly;
    }

    static bool IsOfChannel(ChatInfo line) =>
        ChatModule.CurChatChannel is var channel && (channel == ChatType.Complex && !line.isEcho || line.type == channel || channel == ChatType.World && line.type == ChatType.Speaker);

    void ShowLines()
    {
        ClearChatItem();
        mInfosList.AddRange(ChatModule.GetShowList(ChatModule.CurChatChannel).Where(IsOfChannel));
        LoopScrollManager.StartFromEnd(_list, mInfosList.Count, Fill, GiveBack, Take);
        ShowEnd();
    }

    /// <summary>The last lines. Few ones lie at the bottom, too, right above what the player writes.</summary>
    void ShowEnd()
    {
        if (_list.content.Alive()?.sceneObject.Get<LayoutGroup>() is not { } lines)
            return;
        // Filler from an earlier call is taken out first, or it would count as content in the
        // measurement below.
        lines.padding = lines.padding with { Y = LineEdge };
        LoopScrollManager.RefreshDataFromEnd(_list, mInfosList.Count);
        if (((UIRect)_list.transform).size.Y - _list.content!.size.Y is not (> 0 and var free) || mInfosList.Count == 0)
            return;
        // With a view of 600 and content of 200, 400 is free and the padding becomes 408, which
        // pushes the lines down.
        lines.padding = lines.padding with { Y = LineEdge + free };
        LoopScrollManager.RefreshDataFromEnd(_list, mInfosList.Count);
    }

    void ClearChatItem()
    {
        // The cells go back before the lines that they show are dropped.
        LoopScrollManager.Clear(_list);
        mInfosList.Clear();
    }

    /// <summary>Something was said.</summary>
    public void ServerAdd(ChatInfo line)
    {
        if (!IsOpened || !IsOfChannel(line))
            return;
        if (mInfosList.Count >= MostLines)
            mInfosList.RemoveAt(0);
        mInfosList.Add(line);
        if (bLockScroll)
            LoopScrollManager.RefreshData(_list, mInfosList.Count);
        else
            ShowEnd();
    }

    SceneObject? Take(int index) => mInfosList.ElementAtOrDefault(index) switch
    {
        null => null,
        { IsMainPlayer: true } => PoolManagerUtils.PopPrefab(RightPool, rightChatItem),
        _ => PoolManagerUtils.PopPrefab(LeftPool, leftChatItem),
    };

    static void GiveBack(Transform cell, int index)
    {
        // The cell itself tells its pool, not the index: lines move up when the oldest is dropped,
        // so the index may mean another line by now.
        var item = cell.sceneObject.Get<ChatItem>()!;
        item.DestroySelf();
        PoolManagerUtils.PushPrefab(item is RightChatItem ? RightPool : LeftPool, cell.sceneObject);
    }

    void Fill(SceneObject cell, int index, bool refresh)
    {
        if (index < mInfosList.Count)
            cell.Get<ChatItem>()!.SetContent(mInfosList[index], OnClickChatItemUrl);
    }
}
