namespace Vela.Client;

public partial class SystemText // gained items fly into the bag
{
    const string ItemTimer = "TweenItemTimer";
    const float ItemInterval = .2f, ArriveSeconds = .5f, ArriveScale = 1.5f;
    const float ArriveAlpha = 100 / 255f;

    /// <summary>What waits to fly; the newest goes first.</summary>
    static readonly Stack<PackDataViewBaseItem> tweenItemQueue = [];

    MyCurve itemCurve = null!, bagCurve = null!;
    Transform itemPoint = null!;

    void InitItems()
    {
        (itemCurve, bagCurve, itemPoint) = (Child<MyCurve>("ItemTip"), Child<MyCurve>("BtnBag"), Child("Point").transform);
        MessageHandler.newItemDelegate.AppendCalls(AddTweenQueue);
    }

    void CloseItems() => TimerManager.Destroy(ItemTimer);

    protected override void Destroyed()
    {
        MessageHandler.newItemDelegate.RemoveCalls(AddTweenQueue);
        base.Destroyed();
    }

    /// <summary>Has a gained item fly into the bag.</summary>
    public static void AddTweenQueue(ItemInfo info, int stackNumber) =>
        Call((panel, _) => ((SystemText)panel).AddTweenQueue([new PackDataViewBaseItem { itemInfo = info, stackNumber = stackNumber }]));

    void AddTweenQueue(Args? args)
    {
        if (args is not [PackDataViewBaseItem item, ..] || tweenItemQueue.Count >= GameConfigManager.GetIntVal("TweenItemTipMax"))
            return;
        tweenItemQueue.Push(item);
        if (TimerManager.IsHaveTimer(ItemTimer))
            return;
        TweenItemTip();
        TimerManager.AddTimerRepeat(ItemTimer, ItemInterval, _ => TweenItemTip());
    }

    void TweenItemTip()
    {
        if (!this.IsAlive() || !tweenItemQueue.TryPop(out var item))
        {
            TimerManager.Destroy(ItemTimer);
            return;
        }
        FindBag();
        if (UIManager.CreateNormalItem(item.itemInfo, item.StackNumber) is not { } view)
            return;
        view.sceneObject.SetActive(true);
        view.sceneObject.SetLayerRecursively(GameLayer.Layer_UI); // the cell may come from a panel that is out of sight
        view.transform.AttachTo(itemPoint);
        view.transform.localPosition = BelowBag();
        TweenItem(itemCurve, bagCurve, view.transform, destory: true);
    }

    /// <summary>The window may have another size since the last one flew.</summary>
    void FindBag()
    {
        if (UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true } main && main.btnBag.Alive() is { } bag)
            bagCurve.transform.position = bag.transform.TransformPoint(new(bag.sceneObject.rect!.rect.Center, 0));
    }

    /// <summary>It rises out of the list of what one gets, and crosses no button.</summary>
    Vector3 BelowBag()
    {
        const float below = 76;
        return bagCurve.transform.localPosition - new Vector3(0, below, 0);
    }

    /// <summary>Flies something along a curve into a bag, which then flashes. Both have the same parent.</summary>
    /// <param name="destory">It is an item's cell, to be given back.</param>
    public static void TweenItem(MyCurve itemCurve, MyCurve bagCurve, Transform target, bool destory)
    {
        var start = target.localPosition;
        // The curve's last key is the whole way, as wide and as high as it was drawn.
        var whole = itemCurve.positionCurve.Keys is [.., var last] ? last : new(1, 1);
        Tween.Value(0, itemCurve.scaleTime, itemCurve.scaleTime, time =>
        {
            var scale = 1 + itemCurve.scaleCurve.Evaluate(time);
            target.localScale = new(scale, scale, 1);
        }).For(target).OnEnd(() =>
        {
            target.ScaleTo(0, itemCurve.time);
            Tween.Value(0f, 1f, itemCurve.time, share =>
            {
                var end = bagCurve.transform.localPosition; // it may move meanwhile
                var height = itemCurve.positionCurve.Evaluate(share * whole.Time) / whole.Value;
                target.localPosition = new(float.Lerp(start.X, end.X, share), start.Y + (end.Y - start.Y) * height, 0);
            }).For(target).OnEnd(() => Arrive(bagCurve, target, destory));
        });
    }

    static void Arrive(MyCurve bagCurve, Transform target, bool destory)
    {
        Tween.KillAll(target);
        target.localScale = Vector3.One;
        if (destory)
            UIManager.RecycleNormalItem(target);
        else
            target.sceneObject.SetActive(false);
        if (bagCurve.Alive()?.Get<UIImage>() is not { } flash)
            return;
        Tween.KillAll(flash.sceneObject);
        flash.transform.localScale = Vector3.One;
        flash.color = Color.White;
        flash.sceneObject.SetActive(true);
        flash.AlphaTo(ArriveAlpha, ArriveSeconds);
        flash.transform.ScaleTo(new Vector3(ArriveScale, ArriveScale, 1), ArriveSeconds).OnEnd(() => flash.sceneObject.SetActive(false));
    }
}
