/*
 * Holds the messages for listing, fetching and deleting notifications, where lists can be paged in
 * both directions.
 */
#pragma once
#include "backend/records/Values.h"

namespace VessikFramework {

struct Notification {
    String Id, Subject, Content;
    Int Code;
    String Sender_id;
    Time Created_at;
    Bool Persistent;
    FIELDS(Id, Subject, Content, Code, Sender_id, Created_at, Persistent)
};

struct NotificationList {
    List<Notification> Notifications;
    // Two cursors instead of one Next_cursor, so keep them apart when storing a position.
    String Older_cursor, Newer_cursor;
    FIELDS(Notifications, Older_cursor, Newer_cursor)
};

struct GetNotificationsRequest {
    List<std::string> Ids;
    FIELDS(Ids)
};

struct ListNotificationsRequest {
    Int Limit;
    String Before, After;
    FIELDS(Limit, Before, After)
};

struct DeleteNotificationsRequest {
    List<std::string> Ids;
    FIELDS(Ids)
};

}  // namespace VessikFramework
